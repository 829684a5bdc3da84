import { beforeEach, expect, it, vi } from 'vitest'
import { builtInEntries } from './entries'
import { useHomeContent } from './homeContent'

vi.mock('@/shell/settings', () => ({ MOVIE_ENTRY_URL: '' }))
const kept = new Map<string, unknown>()
vi.mock('@/platform/storage', () => ({
  storage: {
    get: (key: string) => kept.get(key) ?? '',
    set: (key: string, value: unknown) => void kept.set(key, value),
  },
}))

/** Responses by the end of the path. A function gets the data of the request; a missing response fails the call. */
let answers: Record<string, unknown>
vi.mock('@/shell/api/call', () => ({
  async quietCall(url: string, data?: object) {
    const answer = answers[url.split('/')[1]]
    if (answer === undefined) throw new Error('refused or lost')
    return typeof answer === 'function' ? answer(data) : answer
  },
}))
const settle = () => new Promise(resolve => setTimeout(resolve, 5))

beforeEach(() => {
  kept.clear()
  answers = {
    GetAdvertList: [{ ASort: 2, AdvertInfoList: Array.from({ length: 25 }, (_, at) => ({ Title: `${at}` })) }],
    GetProductTypeList: [{ ProductTypeId: 'a' }, { ProductTypeId: 'b' }],
    GetAdvertProductList: ({ productTypeId }: { productTypeId: string }) => [{ ProductId: productTypeId }],
  }
})

const load = async () => {
  const content = useHomeContent()
  content.show()
  await settle()
  return content
}
const goods = (content: { advertProductList?: { ProductId: string | number }[] }) =>
  content.advertProductList?.[0].ProductId

it('shows the entries ten on a page', async () => {
  expect((await load()).advertList.map(page => page.length)).toEqual([10, 10, 5])
})

it('leaves out what is null, also where an earlier start has kept it', async () => {
  kept.set('bannerList', [null, { Title: 'a' }])
  expect(useHomeContent().bannerList).toMatchObject([{ Title: 'a' }])
  answers.GetAdvertList = [null, { ASort: 1, AdvertInfoList: [null, { Title: 'b' }] }]
  await load()
  expect(kept.get('bannerList')).toMatchObject([{ Title: 'b' }])
})

it.each([
  ['failed calls', {}],
  ['empty responses', { GetAdvertList: null, GetProductTypeList: null, GetAdvertProductList: null }],
])('stays as it was after %s, also at the next start', async (_, failures) => {
  await load()
  answers = failures
  for (const content of [await load(), useHomeContent()]) {
    expect(content.advertList).toHaveLength(3)
    expect(goods(content)).toBe('a')
  }
})

it('has its own entries on a first start without a server, and says that there are no goods', async () => {
  answers = {}
  const content = await load()
  expect(content.advertList).toEqual([builtInEntries])
  expect(content.failed).toBe(true)
})

it('shows the goods of the type that was picked last, whichever answer comes last', async () => {
  const content = await load()
  const late: (() => void)[] = []
  answers.GetAdvertProductList = ({ productTypeId }: { productTypeId: string }) =>
    new Promise(resolve => late.push(() => resolve([{ ProductId: productTypeId }])))
  void content.footAction(1)
  void content.footAction(0)
  for (const answer of late.reverse()) answer()
  await settle()
  expect(goods(content)).toBe('a')
})
