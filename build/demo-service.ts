import type { Server } from 'node:http'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const service = fileURLToPath(new URL('../demo/server.ts', import.meta.url))

/** The dev server answers like a real installation: client, service and socket on one port. */
export function demoService(): Plugin {
  return {
    name: 'demo-service',
    apply: 'serve',
    async configureServer(server) {
      // Unit tests start a server of their own without a port.
      if (!server.httpServer) return
      const { createDemo } = await server.ssrLoadModule(service) as typeof import('../demo/server.ts')
      const demo = createDemo()
      server.middlewares.use((req, res, next) => demo.handle(req, res, next))
      demo.attach(server.httpServer as Server)
    },
  }
}
