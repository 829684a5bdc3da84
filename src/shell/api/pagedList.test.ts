import { describe, expect, it } from 'vitest'
import { usePagedList, type Page } from './pagedList'

/** A server with `count` rows whose answers wait until the test lets them go. */
function server(count: number) {
  const held: { page: Page; answer: (ok?: boolean) => void }[] = []
  const all = Array.from({ length: count }, (_, index) => index)
  const ask = (page: Page) =>
    new Promise<any>(resolve => {
      const List = all.slice((page.pageIndex - 1) * page.pageSize, page.pageIndex * page.pageSize)
      const Data = { List, TotalCount: all.length }
      held.push({
        page,
        answer: (ok = true) => resolve({ ErrorCode: ok ? 200 : 500, Data: ok ? Data : null, Msg: '' }),
      })
    })
  return { all, ask, held }
}
const id = (row: number) => row

describe('a paged list', () => {
  it('asks again for a page that failed', async () => {
    const { ask, held } = server(15)
    const list = usePagedList<number>(ask, { id })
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
    const list = usePagedList<number>(ask)
    const [old, fresh] = [list.reload(), list.reload(true)]
    held[1].answer()
    await fresh
    held[0].answer(false)
    await old
    expect([list.rows.length, list.status]).toEqual([3, 'end'])
  })

  it('begins another list at its first page, also when that failed at first', async () => {
    const { ask, held } = server(15)
    const list = usePagedList<number>(ask)
    for (const start of [() => list.reload(), () => list.next()]) {
      const loaded = start()
      held.at(-1)!.answer()
      await loaded
    }
    const other = list.reload(true)
    held[2].answer(false)
    await other
    void list.next()
    expect(held[3].page.pageIndex).toBe(1)
  })

  it('skips no row after one was removed', async () => {
    const { all, ask, held } = server(25)
    const list = usePagedList<number>(ask, { id })
    const first = list.reload()
    held[0].answer()
    await first
    all.splice(3, 1)
    const removed = list.remove(row => row === 3)
    held[1].answer()
    await removed
    const second = list.next()
    held[2].answer()
    await second
    expect(list.rows).toEqual(all.slice(0, 20))
    expect(list.total).toBe(24)
  })
})
