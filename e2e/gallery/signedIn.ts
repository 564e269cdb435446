import { Request } from '@/services/request'
import { user } from '@/services/user'

// An entry that imports this waits for a session of the demo account: its controls load real rows.
const { data } = await user.experienceLogin()
Request.setToken(data.s, data.tok)
