import { describe, expect, it } from 'vitest'
import { Refused } from './errors'
import { type Paging, useList } from './pagedList'

/** A server with `count` rows, at `most` so many at once, whose answers wait until the test lets them go. */
function server(count: number, most = count) {
  const held: { page: Paging; answer: (ok?: boolean) => void }[] = []
  const all = Array.from({ length: count }, (_, index) => index)
  const ask = (page: Paging) =>
    new Promise<{ List: number[]; TotalCount: number }>((resolve, reject) => {
      const first = (page.pageIndex - 1) * page.pageSize
      const List = all.slice(first, first + Math.min(page.pageSize, most))
      const Data = { List, TotalCount: all.length }
      held.push({
        page,
        answer: (ok = true) => (ok ? resolve(Data) : reject(new Refused('访问太频繁'))),
      })
    })
  /** Has a request answered at once. */
  async function load(start: () => Promise<void>) {
    const loaded = start()
    held.at(-1)!.answer()
    await loaded
  }
  return { all, ask, held, load }
}
const id = (row: number) => `row ${row}`

describe('a paged list', () => {
  it('asks again for a page that failed', async () => {
    const { ask, held } = server(15)
    const list = useList<number>(ask, { id })
    const first = list.reload()
    held[0].answer()
    await first
    const second = list.next()
    void list.next()
    expect(held).toHaveLength(2)
    held[1].answer(false)
    await second
    expect(list.status).toBe('failed')
    const again = list.next()
    expect(held[2].page.pageIndex).toBe(2)
    held[2].answer()
    await again
    expect([list.rows.length, list.status]).toEqual([15, 'end'])
  })

  it('drops the answer to an earlier search', async () => {
    const { ask, held } = server(3)
    const list = useList<number>(ask)
    const [old, fresh] = [list.reload(), list.reload(true)]
    held[1].answer()
    await fresh
    held[0].answer(false)
    await old
    expect([list.rows.length, list.status]).toEqual([3, 'end'])
  })

  it('begins another list at its first page, also when that failed at first', async () => {
    const { ask, held, load } = server(15)
    const list = useList<number>(ask)
    for (const start of [() => list.reload(), () => list.next()]) await load(start)
    const other = list.reload(true)
    held[2].answer(false)
    await other
    void list.next()
    expect(held[3].page.pageIndex).toBe(1)
  })

  it('stays as it was when it can not be had anew', async () => {
    const { ask, held, load } = server(25)
    const list = useList<number>(ask, { id })
    for (const start of [() => list.reload(), () => list.next()]) await load(start)
    const again = list.reload()
    held[2].answer(false)
    await expect(again).rejects.toBeInstanceOf(Refused)
    expect([list.rows.length, list.status]).toEqual([20, 'more'])
    void list.next()
    expect(held[3].page.pageIndex).toBe(3)
  })

  it('has as many rows as before when its user comes back, and goes on after them', async () => {
    const { all, ask, held, load } = server(35)
    const list = useList<number>(ask, { id })
    for (const start of [list.renew, list.next, list.renew, list.next]) {
      all.unshift(-held.length)
      await load(start)
    }
    expect(held.map(({ page }) => [page.pageIndex, page.pageSize])).toEqual([
      [1, 10],
      [2, 10],
      [1, 20],
      [3, 10],
    ])
  })

  it('goes on when its end is reached just before or while it is loaded again', async () => {
    const { ask, held } = server(45)
    const answered = (page: Paging) => {
      const answer = ask(page)
      held.at(-1)!.answer()
      return answer
    }
    const list = useList<number>(answered, { id })
    await list.reload()
    await Promise.all([list.next(), list.renew()])
    expect(list.rows).toHaveLength(20)
    await Promise.all([list.renew(), list.next(), list.renew()])
    expect(list.rows).toHaveLength(30)
  })

  it('skips no row where a server sends fewer than were read, nor leaves one out that has moved up', async () => {
    const { all, ask, held, load } = server(35, 15)
    const list = useList<number>(ask, { id })
    for (const start of [list.renew, list.next, list.renew, list.next, list.next, list.next]) await load(start)
    expect(list.rows).toEqual(all)
    await list.remove(row => row === 34)
    void list.renew()
    expect(held.at(-1)!.page.pageSize).toBe(40)
  })

  it.each([
    ['after a page was read', false],
    ['while the next page is on its way', true],
  ])('skips no row when one is removed %s', async (_, isLoading) => {
    const { all, ask, held } = server(25)
    const list = useList<number>(ask, { id })
    const first = list.reload()
    held[0].answer()
    await first
    if (isLoading) void list.next()
    all.splice(3, 1)
    const removed = list.remove(row => row === 3)
    for (const { answer } of held) answer()
    await removed
    const second = list.next()
    held.at(-1)!.answer()
    await second
    expect(list.rows).toEqual(all.slice(0, 20))
    expect(list.total).toBe(24)
  })

  it('counts a row that the person has added', async () => {
    const { all, ask, held } = server(11)
    const list = useList<number>(ask, { id })
    const first = list.reload()
    held[0].answer()
    await first
    all.unshift(99)
    await list.add(99)
    expect([list.rows[0], list.total]).toEqual([99, 12])
    const next = list.next()
    held[1].answer()
    await next
    expect([list.rows.length, list.status]).toEqual([12, 'end'])
  })
})
