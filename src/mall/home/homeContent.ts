import { shallowReactive } from 'vue'
import { storage, type StoredKey } from '@/platform/storage'
import { quietCall } from '@/shell/api/call'
import { id, list, number, type Reader, record, text } from '@/shell/api/record'
import { GoodsRow } from '../goods/goodsRow'
import { AdvertRecord, builtInBanners, builtInEntries, entryPages } from './entries'

const ProductType = record({ ProductTypeId: id, ProductTypeName: text })

/** Undefined where the server sends no list: then the earlier one stays. */
const listIfSent =
  <Row>(row: Reader<Row>) =>
  (sent: unknown) =>
    Array.isArray(sent) ? list(row)(sent) : undefined

const AdvertGroup = record({
  /** 1 banners, 2 entries, 3 notices, 4 activity blocks, 5 the hot shop. */
  ASort: number,
  AdvertInfoList: listIfSent(AdvertRecord),
})

/** The list that a call returns, or nothing when it failed in any way: the tab then stays as it is. */
const ask = <Row>(row: Reader<Row>, url: string, data?: object) =>
  quietCall(url, data).then(listIfSent(row), () => undefined)

const stored = <Row>(row: Reader<Row>, key: StoredKey) => listIfSent(row)(storage.get(key))
const orBuiltIn = (entries: AdvertRecord[][] = []) => (entries.length ? entries : [builtInEntries])

/**
 * What the home tab shows. All but the picture of the activity is cached in storage: a start shows it at once, and it
 * stays when the server can't be reached. A field without a cached value is undefined until its response is there.
 */
export function useHomeContent() {
  const content = shallowReactive({
    bannerList: stored(AdvertRecord, 'bannerList') ?? builtInBanners,
    advertList: orBuiltIn(stored(list(AdvertRecord), 'advertList')),
    shopList: stored(AdvertRecord, 'shopList'),
    faddish: AdvertRecord(storage.get('faddish')),
    /** '' when there is no activity. */
    activityImg: undefined as string | undefined,
    typeList: stored(ProductType, 'typeList') ?? [],
    /** Index of the type whose goods are shown. */
    foots: 0,
    advertProductList: stored(GoodsRow, 'advertProductList'),
    /** The goods could not be loaded, and none are cached. */
    failed: false,
  })

  function keep<Key extends StoredKey & keyof typeof content>(key: Key, value: (typeof content)[Key], shown = value) {
    storage.set(key, value)
    content[key] = shown
  }

  async function getAdvertList() {
    for (const { ASort, AdvertInfoList: adverts } of (await ask(AdvertGroup, 'HomePageAdvert/GetAdvertList')) ?? []) {
      if (!adverts) continue
      if (ASort === 1) keep('bannerList', adverts)
      if (ASort === 2) keep('advertList', entryPages(adverts), orBuiltIn(entryPages(adverts)))
      // this screen doesn't show the notices
      if (ASort === 3) storage.set('announcementList', adverts)
      if (ASort === 4) keep('shopList', adverts)
      if (ASort === 5) keep('faddish', adverts[0])
    }
    content.shopList ??= []
  }

  async function getActivityImg() {
    const question = quietCall('CommonActivity/GetActivityEntranceImg')
    content.activityImg = await question.then(text, () => content.activityImg ?? '')
  }

  /** Counts the requests for goods; only the latest response counts. */
  let load = 0

  async function getTypeList() {
    const own = ++load
    const types = await ask(ProductType, 'HomePageAdvert/GetProductTypeList')
    if (own !== load) return
    if (types) keep('typeList', types)
    await getAdvertProductList()
  }

  async function getAdvertProductList() {
    const own = ++load
    const type = content.typeList[content.foots]
    const goods =
      type && (await ask(GoodsRow, 'HomePageAdvert/GetAdvertProductList', { productTypeId: type.ProductTypeId }))
    if (own !== load) return
    if (goods) {
      content.advertProductList = goods
      // a start shows the first type, so only its goods are cached
      if (content.foots === 0) storage.set('advertProductList', goods)
    } else if (!content.advertProductList) {
      content.foots = 0
      content.advertProductList = stored(GoodsRow, 'advertProductList')
    }
    content.failed = !content.advertProductList
  }

  /** Shows the goods of another type. */
  function footAction(index: number) {
    if (index === content.foots) return
    content.foots = index
    content.advertProductList = undefined
    return getAdvertProductList()
  }

  function refresh() {
    content.failed = false
    // the goods wait for their types
    void getTypeList()
    void getAdvertList()
  }

  return Object.assign(content, {
    footAction,
    show() {
      refresh()
      void getActivityImg()
    },
    pullDown() {
      if (content.foots) content.advertProductList = undefined
      content.foots = 0
      refresh()
    },
  })
}
