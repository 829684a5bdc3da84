import { shallowReactive } from 'vue'
import { storage, type StoredKey } from '@/platform/storage'
import { listOf } from '@/shell/api/answer'
import { $request } from '@/shell/api/request'
import type { GoodsRow } from '../goods/goodsRow'
import { builtInBanners, builtInEntries, entryPages, type AdvertRecord } from './entries'

interface ProductType {
  ProductTypeId: string
  ProductTypeName: string
}

interface AdvertGroup {
  /** 1 banners, 2 entries, 3 notices, 4 activity blocks, 5 the hot shop. */
  ASort: number
  AdvertInfoList: AdvertRecord[]
}

/** The list that a call answers, or nothing when it failed in any way: the tab then stays as it is. */
async function ask<T>(url: string, data?: object): Promise<T[] | undefined> {
  const method = data ? 'POST' : 'GET'
  const answer = await $request<T[]>({ url, method, data, showLoading: false }).catch(() => undefined)
  return answer?.ErrorCode === 200 && Array.isArray(answer.Data) ? listOf(answer.Data) : undefined
}

function stored<T>(key: StoredKey): T[] | undefined {
  const list = listOf<T>(storage.get<T[]>(key))
  return list.length ? list : undefined
}

/**
 * What the home tab shows. All of it stands in storage too: a start shows it at once, and it stays when the
 * server can't be reached. A field is undefined while nothing is known of it, on a first start.
 */
export function useHomeContent() {
  const content = shallowReactive({
    bannerList: stored<AdvertRecord>('bannerList') ?? builtInBanners,
    advertList: stored<AdvertRecord[]>('advertList')?.map(page => listOf<AdvertRecord>(page)) ?? [builtInEntries],
    shopList: stored<AdvertRecord>('shopList'),
    faddish: storage.get<AdvertRecord>('faddish') || undefined,
    /** '' when there is no activity. */
    activityImg: storage.get('activityImg') || undefined,
    typeList: stored<ProductType>('typeList') ?? [],
    /** Place of the type whose goods are shown. */
    foots: 0,
    advertProductList: stored<GoodsRow>('advertProductList'),
    /** There is nothing to show, and the server didn't answer. */
    failed: false,
  })

  function keep<Key extends StoredKey & keyof typeof content>(key: Key, value: (typeof content)[Key], shown = value) {
    storage.set(key, value)
    content[key] = shown
  }

  async function getAdvertList() {
    for (const { ASort, AdvertInfoList } of (await ask<AdvertGroup>('HomePageAdvert/GetAdvertList')) ?? []) {
      if (!Array.isArray(AdvertInfoList)) continue
      const adverts = listOf<AdvertRecord>(AdvertInfoList)
      if (ASort === 1) keep('bannerList', adverts, adverts.length ? adverts : builtInBanners)
      if (ASort === 2) keep('advertList', entryPages(adverts), entryPages(adverts.length ? adverts : builtInEntries))
      // notices have no place on this screen yet
      if (ASort === 3) storage.set('announcementList', adverts)
      if (ASort === 4) keep('shopList', adverts)
      if (ASort === 5) keep('faddish', adverts[0])
    }
    content.shopList ??= []
  }

  async function getActivityImg() {
    const answer = await $request<string>({
      url: 'CommonActivity/GetActivityEntranceImg',
      showLoading: false,
    }).catch(() => undefined)
    if (answer?.ErrorCode === 200) keep('activityImg', answer.Data ?? '')
    content.activityImg ??= ''
  }

  /** Counts the loads of goods; an answer that a later load has overtaken is dropped. */
  let load = 0

  async function getTypeList() {
    const own = ++load
    const types = await ask<ProductType>('HomePageAdvert/GetProductTypeList')
    if (own !== load) return
    if (types) keep('typeList', types)
    await getAdvertProductList()
  }

  async function getAdvertProductList() {
    const own = ++load
    const type = content.typeList[content.foots]
    const goods =
      type && (await ask<GoodsRow>('HomePageAdvert/GetAdvertProductList', { productTypeId: type.ProductTypeId }))
    if (own !== load) return
    if (goods) {
      content.advertProductList = goods
      // a start shows the first type, so its goods are what storage keeps
      if (content.foots === 0) storage.set('advertProductList', goods)
    } else if (!content.advertProductList) {
      content.foots = 0
      content.advertProductList = stored('advertProductList')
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
    void getAdvertList()
    void getTypeList()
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
