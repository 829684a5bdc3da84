import { expect, test } from 'vitest'
import { Handled } from './errors'
import { newest } from './newest'

test('only the newest question gets an answer, in whatever order answers and failures come', async () => {
  const waiting: { resolve: (answer: string) => void; reject: (error: Error) => void }[] = []
  const ask = newest(() => new Promise<string>((resolve, reject) => waiting.push({ resolve, reject })))
  const answers = [ask(), ask(), ask()].map(question => question.catch(error => error instanceof Handled))
  waiting[2].resolve('newest')
  waiting[0].resolve('oldest')
  waiting[1].reject(new Error('server fault'))
  expect(await Promise.all(answers)).toEqual([true, true, 'newest'])
})
