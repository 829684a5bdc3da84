import type { HttpCall } from './http'

interface Answer {
  status: number
  text: string
}

/** Answers that were asked for while the script of the app was on its way. Each is for the first call that wants it. */
const answers = new Map<string, Promise<Answer>>()
const nameOf = ({ url, body }: HttpCall) => url + JSON.stringify(body)

export function askAhead(call: HttpCall) {
  const { url, body, ...options } = call
  const answer = fetch(url, { ...options, body: body ? JSON.stringify(body) : undefined }).then(async response => ({
    status: response.status,
    text: await response.text(),
  }))
  answer.catch(() => {})
  answers.set(nameOf(call), answer)
  return answer
}
export function takeAhead(call: HttpCall) {
  const name = nameOf(call)
  const answer = answers.get(name)
  answers.delete(name)
  return answer
}
