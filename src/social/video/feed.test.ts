import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { Lost } from '@/shell/api/errors'
import { block, unblock } from '@/shell/session/blocked'
import { useFeed } from './feed'
import type { ShortVideo } from './shortVideo'

vi.mock('@/platform/storage', () => ({ storage: { get: () => '', set: () => {} } }))

/** A feed of `count` videos, with what the user can do. */
function feed(count = 12, waitsOnReturn = false) {
  const asked: string[] = []
  const server = { isDown: false, followed: 2, keeps: true, reports: [] as unknown[] }
  const told: string[] = []
  const liked: unknown[] = []
  const own = useFeed({
    async ask({ pageIndex, pageSize }, isFollowed) {
      asked.push(`${isFollowed ? 'followed' : 'chosen'} ${pageIndex}`)
      if (server.isDown) throw new Lost('')
      const all = Array.from({ length: isFollowed ? server.followed : count }, (_, id) => id + 1)
      const List = all
        .slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
        .map(VideoId => ({ VideoId, UserId: `author ${VideoId}`, IsRecommend: isFollowed ? 0 : 1 }) as ShortVideo)
      return { List, TotalCount: all.length }
    },
    after(ms, run) {
      const timer = setTimeout(run, ms)
      return () => clearTimeout(timer)
    },
    like: ({ VideoId }) => liked.push(VideoId),
    tell: text => told.push(text),
    async report(ids) {
      server.reports.push(ids)
      return server.keeps
    },
    waitsOnReturn,
  })
  /** Waits for the responses in flight, and for so many milliseconds. */
  const wait = async (ms = 0) => {
    for (let round = 0; round < 5; round++) await nextTick()
    await vi.advanceTimersByTimeAsync(ms)
  }
  const swipeTo = async (index: number) => {
    own.swiped(index)
    await wait(500)
  }
  return { own, asked, server, told, liked, wait, swipeTo }
}
beforeEach(() => void vi.useFakeTimers())

test('plays only the current video, and only while the page is visible', async () => {
  const { own, wait } = feed()
  expect(own.isPlaying).toBe(false)
  await own.shown(false)
  expect([own.isPlaying, own.at]).toEqual([true, 0])

  own.swiped(1)
  expect(own.isPlaying).toBe(false)
  await wait(300)
  expect(own.isPlaying).toBe(true)

  // neither a swipe nor a tap starts a video after the user has left
  own.swiped(2)
  own.tap()
  void own.left()
  await wait(1000)
  expect(own.isPlaying).toBe(false)

  // nor does a late response
  void own.load()
  await wait()
  expect(own.isPlaying).toBe(false)
})

test.each([
  ['the first one goes on', 0, false, true],
  ['a later one waits for a tap', 2, false, false],
  ['on iPhones the first one waits too', 0, true, false],
])('on his return %s', async (_, index, waitsOnReturn, plays) => {
  const { own, wait, swipeTo } = feed(12, waitsOnReturn)
  await own.shown(false)
  if (index) await swipeTo(index)
  await own.left()
  await own.shown(false)
  expect([own.isPlaying, own.isPaused]).toEqual([plays, !plays])
  own.tap()
  await wait(500)
  expect(own.isPlaying).toBe(!plays)
})

test.each([
  [1, true, []],
  [2, false, [1]],
  [3, false, [1]],
])('%i quick taps', async (taps, isPaused, likes) => {
  const { own, liked, wait } = feed()
  await own.shown(false)
  for (let tap = 0; tap < taps; tap++) {
    own.tap()
    await wait(100)
  }
  await wait(500)
  expect([own.isPaused, liked]).toEqual([isPaused, likes])
})

test('loads the next page ahead of time, and retries a failed one', async () => {
  const { own, asked, server, swipeTo, wait } = feed()
  await own.shown(false)
  await wait()
  expect(asked).toEqual(['chosen 1', 'chosen 2'])
  server.isDown = true
  await swipeTo(3)
  await swipeTo(4)
  server.isDown = false
  await swipeTo(5)
  expect(asked.slice(2)).toEqual(['chosen 3', 'chosen 3', 'chosen 3'])
  expect(own.videos).toHaveLength(9)

  // new videos are added only once the swipe has ended
  own.moved()
  own.swiped(6)
  await wait(200)
  own.moved()
  await wait(1000)
  expect([asked.at(-1), own.videos.length]).toEqual(['chosen 4', 9])
  void own.lifted()
  await wait(300)
  expect(own.videos).toHaveLength(12)
})

test('keeps the current video when those of a blocked user disappear', async () => {
  const { own, swipeTo, wait } = feed()
  await own.shown(false)
  await swipeTo(2)
  await own.left()
  const blocked = [1, 4, 5, 6].map(VideoId => ({ UserId: `author ${VideoId}` }))
  blocked.forEach(block)
  await wait()
  await own.shown(false)
  await wait()
  expect([own.at, own.start.at, own.videos[own.at].VideoId]).toEqual([1, 1, 3])
  expect(own.videos.length).toBeGreaterThan(3)
  blocked.forEach(unblock)
})

test('reloads after changes on other pages, at two taps on the tab, and for the other list', async () => {
  const { own, asked, server, swipeTo, wait } = feed()
  const begins = () => asked.filter(page => page.endsWith(' 1')).length
  await own.shown(false)
  await swipeTo(3)
  await own.shown(false)
  expect([begins(), own.at]).toEqual([1, 3])
  await own.shown(true)
  expect([begins(), own.at, own.isPlaying]).toEqual([2, 0, true])

  void own.tapTab()
  await wait(300)
  void own.tapTab()
  await wait(100)
  expect(begins()).toBe(2)
  void own.tapTab()
  await wait()
  expect(begins()).toBe(3)

  // a failed reload keeps the position
  await swipeTo(3)
  server.isDown = true
  await expect(own.refresh()).rejects.toBeInstanceOf(Lost)
  expect([own.at, own.videos.length, own.isPlaying]).toEqual([3, 9, true])
  server.isDown = false
  server.followed = 0
  await own.choose(true)
  expect([own.videos.length, own.status]).toEqual([0, 'empty'])
  await own.choose(true)
  await own.choose(false)
  expect(asked.filter(page => page === 'followed 1')).toHaveLength(1)
  expect(own.videos).not.toHaveLength(0)
})

test('collects up to twenty watched recommendations until they are reported', async () => {
  const { own, server, swipeTo } = feed(30)
  await own.shown(false)
  for (let index = 1; index < 25; index++) await swipeTo(index)
  server.keeps = false
  await own.left()
  server.keeps = true
  await own.left()
  await own.left()
  const first = Array.from({ length: 20 }, (_, index) => index + 1)
  expect(server.reports).toEqual([first, first, []])

  await own.choose(true)
  await swipeTo(1)
  await own.left()
  expect(server.reports.at(-1)).toEqual([])
})

test('tells once that the last video is the last', async () => {
  const { own, told, swipeTo, wait } = feed(3)
  const pull = (moves = 1) => {
    for (let move = 0; move < moves; move++) own.moved()
    void own.lifted()
  }
  await own.shown(false)
  pull()
  await swipeTo(2)
  expect(told).toEqual([])
  pull()
  pull(40)
  expect(told).toEqual(['已经是最后一条咯~'])

  // again after a tap and many more moves
  own.tap()
  await wait(500)
  pull(3)
  expect(told).toHaveLength(2)
})
