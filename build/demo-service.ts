import type { Server } from 'node:http'
import type { Plugin } from 'vite'

/** The dev server answers like a real installation: client, service and socket on one port. */
export function demoService(): Plugin {
  return {
    name: 'demo-service',
    apply: 'serve',
    async configureServer(server) {
      // Unit tests start a server of their own without a port.
      if (!server.httpServer) return
      const { createDemo } = await server.ssrLoadModule('/demo/server.ts') as typeof import('../demo/server.ts')
      const demo = createDemo()
      server.middlewares.use((req, res, next) => demo.handle(req, res, next))
      demo.attach(server.httpServer as Server)
    },
  }
}
