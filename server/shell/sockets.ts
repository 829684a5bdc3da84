import type { IncomingMessage, Server } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import { chatSocket } from './chat.ts'
import { maintenance, unreadCounts } from './notices.ts'

/** The app's open sockets, each with the user id that its heartbeats name; '' before the first one. */
const sockets = new Map<WebSocket, string>()

const maintenanceState = () => JSON.stringify({ APPIsBegin: maintenance.isOn ? 'True' : 'False' })

function appSocket(socket: WebSocket) {
  sockets.set(socket, '')
  // maintenance may have begun or ended while the phone was disconnected
  socket.send(maintenanceState())
  socket.on('message', data => {
    sockets.set(socket, String(data).replace(/^User/, ''))
    socket.send(JSON.stringify(unreadCounts(sockets.get(socket)!)))
  })
  socket.on('close', () => sockets.delete(socket))
}

export function switchMaintenance(isOn: boolean) {
  maintenance.isOn = isOn
  for (const socket of sockets.keys()) socket.send(maintenanceState())
}

export function sendCounts() {
  for (const [socket, userId] of sockets) if (userId) socket.send(JSON.stringify(unreadCounts(userId)))
}

/** Accepts the two kinds of socket that the app opens; other upgrades belong to the development server. */
export function openSockets(server: Server) {
  const upgrades = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request: IncomingMessage, socket, head) => {
    const accept = { '/ws': appSocket, '/chat': chatSocket }[request.url ?? '']
    if (accept) upgrades.handleUpgrade(request, socket, head, accept)
  })
}
