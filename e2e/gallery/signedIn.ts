import { Request } from '@/services/request'
import { user } from '@/services/user'

// Entries whose controls load rows from the demo service import this file: it signs them in first.
const { data } = await user.experienceLogin()
Request.setToken(data.s, data.tok)
