import { parseArgs } from 'node:util'
import { startDemo } from './server'

const { values } = parseArgs({
  options: { port: { type: 'string', default: '8080' }, root: { type: 'string', default: 'dist' } },
})
const { url } = await startDemo({ port: Number(values.port), root: values.root })
console.log(url)
