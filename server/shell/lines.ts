import type { IncomingMessage, Server } from 'node:http'
import { WebSocketServer, type WebSocket } from 'ws'
import { chatLine } from './chat.ts'
import { maintenance, unreadCounts } from './notices.ts'

/** Open lines of the app by the id that their heartbeats name; '' before the first one. */
const lines = new Map<WebSocket, string>()

const maintenanceState = () => JSON.stringify({ APPIsBegin: maintenance.isOn ? 'True' : 'False' })

function appLine(line: WebSocket) {
  lines.set(line, '')
  // a phone that was away when maintenance began or ended hears of it now
  line.send(maintenanceState())
  line.on('message', data => {
    lines.set(line, String(data).replace(/^User/, ''))
    line.send(JSON.stringify(unreadCounts(lines.get(line)!)))
  })
  line.on('close', () => lines.delete(line))
}

export function switchMaintenance(isOn: boolean) {
  maintenance.isOn = isOn
  for (const line of lines.keys()) line.send(maintenanceState())
}

export function sendCounts() {
  for (const [line, userId] of lines) if (userId) line.send(JSON.stringify(unreadCounts(userId)))
}

/** Takes the two kinds of line that the app opens; other upgrades belong to the development server. */
export function openLines(server: Server) {
  const sockets = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request: IncomingMessage, socket, head) => {
    const open = { '/ws': appLine, '/chat': chatLine }[request.url ?? '']
    if (open) sockets.handleUpgrade(request, socket, head, open)
  })
}
