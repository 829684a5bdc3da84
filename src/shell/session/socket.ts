import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { endMaintenance, startMaintenance } from '../launch/maintenance'
import { $socketurl } from '../settings'
import { countUnread, messageNum } from './unread'

let line: WebSocket | undefined
let heartbeat: ReturnType<typeof setInterval> | undefined
export const isSocketOpen = ref(false)

/** Opens the one connection that brings unread counts and the maintenance switch. An earlier one is dropped. */
export function socket() {
  closeSocket()
  const own = (line = new WebSocket($socketurl))
  own.onopen = () => {
    if (own !== line) return
    messageNum.value = {}
    isSocketOpen.value = true
  }
  own.onclose = own.onerror = () => own === line && closeSocket()
  own.onmessage = ({ data }) => own === line && receive(data)
  // a connection that opens late still gets its heartbeats, so a tick that finds it opening just waits
  heartbeat = setInterval(
    () => own.readyState === WebSocket.OPEN && own.send(`User${storage.get<number | string>('userId')}`),
    5000,
  )
}

export function closeSocket() {
  const old = line
  line = undefined
  old?.close()
  clearInterval(heartbeat)
  isSocketOpen.value = false
  messageNum.value = {}
}

function receive(text: string) {
  let message: any = ''
  try {
    if (text) message = JSON.parse(text)
  } catch {
    return
  }
  if (message?.APPIsBegin) return void switchMaintenance(message.APPIsBegin)
  messageNum.value = countUnread(message)
}

const switchMaintenance = (state: string) =>
  state === 'True' ? startMaintenance() : state === 'False' ? endMaintenance() : undefined
