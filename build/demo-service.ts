import type { Server } from 'node:http'
import type { Plugin } from 'vite'
import { createDemo } from '../demo/server'

/** The dev server answers like a real installation: client, service and socket on one port. */
export function demoService(): Plugin {
  return {
    name: 'demo-service',
    apply: 'serve',
    configureServer({ middlewares, httpServer }) {
      // Unit tests start a server of their own without a port.
      if (!httpServer) return
      const demo = createDemo()
      middlewares.use((req, res, next) => demo.handle(req, res, next))
      demo.attach(httpServer as Server)
    },
  }
}
