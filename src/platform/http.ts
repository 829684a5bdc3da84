import { reactive } from 'vue'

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

/** A header value travels as Latin text only; a phone's brand or model may be anything. */
const headerText = (value: string) => (/^[\x20-\x7e]*$/.test(value) ? value : encodeURIComponent(value))

/**
 * One HTTP call. Resolves with status and text whatever the status is, and rejects when no answer came.
 * In the packaged app fetch runs through the phone's own client, so the server needs to allow no origin.
 */
export async function http(call: HttpCall): Promise<{ status: number; text: string }> {
  const { url, method = 'GET', headers = {}, body, timeout = 60000 } = call
  const control = new AbortController()
  const timer = setTimeout(() => control.abort(), timeout)
  const raw =
    body === undefined || typeof body === 'string' || body instanceof FormData || body instanceof URLSearchParams
  try {
    const response = await fetch(url, {
      method,
      headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, headerText(value)])),
      body: raw ? (body as BodyInit) : JSON.stringify(body),
      signal: control.signal,
    })
    const message = response.headers.get('x-text-message')
    if (message) textMessages.push(decodeURIComponent(message))
    return { status: response.status, text: await response.text() }
  } finally {
    clearTimeout(timer)
  }
}

/** Adds the fields of a record to an address as its query. */
export function withQuery(url: string, fields: Record<string, unknown>) {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) query.append(name, String(value ?? ''))
  const text = query.toString()
  return text ? url + (url.includes('?') ? '&' : '?') + text : url
}
