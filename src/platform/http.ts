import { reactive } from 'vue'
import { takeAhead } from './ahead'
import { origin } from './origin'
import { hasStandIns } from './standIn'

export interface HttpCall {
  url: string
  method?: string
  headers?: Record<string, string>
  /** Sent as JSON when it is a record, as it is when it is a form or a text. */
  body?: unknown
  timeout?: number
}

/** Text messages that arrived for this phone from the local services; a real phone shows its own. */
export const textMessages = reactive<string[]>([])
const isLocal = (url: string) => hasStandIns && url.startsWith(`${origin}/`)

/**
 * One HTTP call. Resolves with status and text whatever the status is, and rejects when no answer came in time.
 * In the packaged app fetch runs through the phone's own client, so the server needs to allow no origin. Only files are
 * posted by the web view itself, whose origin their server has to allow: the client takes them as one long text.
 */
export async function http(call: HttpCall): Promise<{ status: number; text: string }> {
  const { timeout = call.body instanceof FormData ? 600000 : 60000 } = call
  const control = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  // the phone's own client doesn't hear the signal
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      control.abort()
      reject(new Error('no answer in time'))
    }, timeout)
  })
  return Promise.race([takeAhead(call) ?? send(call, control.signal), tooLate]).finally(() => clearTimeout(timer))
}

async function send({ url, method = 'GET', headers, body }: HttpCall, signal: AbortSignal) {
  const raw =
    body === undefined || typeof body === 'string' || body instanceof FormData || body instanceof URLSearchParams
  const { CapacitorWebFetch } = globalThis as { CapacitorWebFetch?: typeof fetch }
  const ask = body instanceof FormData && CapacitorWebFetch ? CapacitorWebFetch : fetch
  const response = await ask(url, {
    method,
    headers,
    body: raw ? (body as BodyInit) : JSON.stringify(body),
    signal,
  })
  const message = isLocal(url) && response.headers.get('x-text-message')
  if (message) textMessages.push(decodeURIComponent(message))
  return { status: response.status, text: await response.text() }
}

/** The fields of a record as a query, or as the text of a form. */
export function queryOf(fields: Record<string, unknown>) {
  const sent = Object.entries(fields).filter(([, value]) => value !== undefined)
  return new URLSearchParams(sent.map(([name, value]) => [name, String(value ?? '')])).toString()
}
/** Adds them to an address. */
export function withQuery(url: string, fields: Record<string, unknown>) {
  const query = queryOf(fields)
  return query ? url + (url.includes('?') ? '&' : '?') + query : url
}
