import type { Server } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import type { Connect, Plugin } from 'vite'
import { seedAccounts } from './seed.ts'
import { services } from './services.ts'
import { openSockets } from './shell/sockets.ts'

const listen = getRequestListener(services.fetch)
const firstWord = (address = '') => address.split(/[/?]/)[1]
/** With what the addresses of the services begin. Anything else is a file of the app. */
const ours = new Set(services.routes.map(({ path }) => firstWord(path)))

function mount(server: { middlewares: Connect.Server; httpServer: unknown }) {
  seedAccounts()
  server.middlewares.use((request, response, next) =>
    ours.has(firstWord(request.url)) ? void listen(request, response) : next(),
  )
  if (server.httpServer) openSockets(server.httpServer as Server)
}

/** Runs the local services in the process and at the address of the app. */
export const localServices = (): Plugin => ({
  name: 'local-services',
  // the unit tests start a server too, and need none of it
  apply: (_, { mode }) => mode !== 'test',
  configureServer: mount,
  configurePreviewServer: mount,
})
