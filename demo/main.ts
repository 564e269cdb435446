/*
 * Starts the demo server with the port and folder from the command line, then prints where to open
 * it and how to sign in. The address that `startDemo` returns is also the pattern for the phones'
 * addresses. In a terminal, the running demo is then handed to a loop that reads commands.
 */
import { networkInterfaces } from 'node:os'
import { createInterface } from 'node:readline'
import { parseArgs } from 'node:util'
import { noticeTypes, type NoticeType } from './records/messages'
import { startDemo, type Demo } from './server'
import { startingLogins } from './start/wholesaler'

const { values } = parseArgs({
  options: { port: { type: 'string', default: '8080' }, root: { type: 'string', default: 'dist' } },
})
/**
 * Only a port in use gets a hint and a plain exit; any other error is thrown on with its stack.
 */
const { url, demo } = await startDemo({ port: Number(values.port), root: values.root }).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${values.port} is in use. Take another one: npm start -- --port 9000`)
  process.exit(1)
})

/**
 * Phones can't use localhost, so each outward IPv4 address takes its place in the URL, and the
 * port stays.
 */
const phoneAddresses = Object.values(networkInterfaces()).flat()
  .filter(address => address && address.family === 'IPv4' && !address.internal)
  .map(address => url.replace('localhost', address!.address))

console.log(`
Tallyfen  ${url}
${phoneAddresses.map(address => `on phones ${address}`).join('\n')}

Sign in with "体验一下", or as
${startingLogins.map(({ username, cellphone, password, title }) =>
  `  ${username.padEnd(6)} or ${cellphone}, password ${password}  ${title}`).join('\n')}
`)

if (process.stdin.isTTY) takeCommands(demo)

function takeCommands(demo: Demo) {
  const help = `Commands: notify ${noticeTypes.join('|')}, reset`
  console.log(help)
  createInterface({ input: process.stdin }).on('line', (line) => {
    // An empty line gives an empty command, which matches no branch and prints nothing.
    const [command, kind] = line.trim().split(/\s+/)
    if (command === 'reset') {
      demo.reset()
      console.log('Back to the starting data; everybody is signed out.')
    }
    else if (command === 'notify' && noticeTypes.includes(kind as NoticeType)) {
      demo.notify(kind as NoticeType)
    }
    else if (command) {
      console.log(help)
    }
  })
}
