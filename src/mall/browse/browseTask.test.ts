import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useBrowseTask } from './browseTask'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** `answers` are the results of the claims; 'lost' makes one fail. */
function start(...answers: (boolean | 'lost')[]) {
  const claim = vi.fn(async () => {
    const answer = answers.shift() ?? true
    if (answer === 'lost') throw new Error('no network')
    return answer
  })
  const task = useBrowseTask(claim, (ms, run) => {
    const timer = setInterval(run, ms)
    return () => clearInterval(timer)
  })
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
  async function scrollFor(seconds: number) {
    for (let second = 0; second < seconds; second++) {
      task.scrolled()
      await pass(1)
    }
  }
  return { task, claim, pass, scrollFor, shows: () => [task.text.value, task.percent.value] }
}

it('counts the seconds of scrolling and then claims the reward once', async () => {
  const { task, claim, scrollFor, shows } = start()
  expect(shows()).toEqual(['滑动浏览', 0])
  task.scrolled()
  expect(shows()).toEqual(['0s', 0])
  await scrollFor(7)
  expect(shows()).toEqual(['7s', 35])
  await scrollFor(13)
  expect(shows()).toEqual(['20s', 100])
  await scrollFor(30)
  expect(shows()).toEqual(['奖励已发放', 100])
  expect(claim).toHaveBeenCalledTimes(1)
})

it('stops while nobody scrolls, and goes on from there', async () => {
  const { task, pass, scrollFor, shows } = start()
  task.scrolled()
  await pass(60)
  expect(shows()).toEqual(['6s', 30])
  await scrollFor(3)
  expect(shows()).toEqual(['9s', 45])
})

it('claims again when the answer got lost, but not with every second, and never after a refusal', async () => {
  const { claim, scrollFor, shows } = start('lost', false)
  await scrollFor(24)
  expect(claim).toHaveBeenCalledTimes(1)
  await scrollFor(60)
  expect(claim).toHaveBeenCalledTimes(2)
  expect(shows()).toEqual(['20s', 100])
})

it('ends when the user closes it', async () => {
  const { task, claim, scrollFor } = start()
  await scrollFor(12)
  task.close()
  await scrollFor(30)
  expect(claim).not.toHaveBeenCalled()
})
