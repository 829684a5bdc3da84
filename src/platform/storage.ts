/**
 * Every key under which the app stores something, and whose it is. What is a person's goes when he signs out or
 * somebody else signs in; the phone's own stays.
 */
const owners = {
  ClientUserIp: 'phone',
  VersionNumber: 'phone',
  GeTuiCid: 'phone',
  MobilePhoneModel: 'phone',
  MobileSystemModel: 'phone',
  // the first steps were taken, and this was agreed to
  launchFlag: 'phone',
  isCheck: 'phone',
  serveFlag: 'phone',
  isThird: 'phone',
  privacyAgreed: 'phone',
  // by the person who doesn't want to hear of them
  blockedPeers: 'phone',
  // when the festival's video was watched on it
  playTime: 'phone',
  // logins that the server hasn't heard the end of
  endedLogins: 'phone',
  // what people may have paid or sent on it
  doubts: 'phone',

  // who is signed in
  Token: 'person',
  TokenEnded: 'person',
  userId: 'person',
  userInfo: 'person',
  phone: 'person',
  myData: 'person',

  // what he has searched for and chosen
  address: 'person',
  cardInfo: 'person',
  historyList: 'person',
  shop_history: 'person',
  shop_history2: 'person',
  shop_history_store1: 'person',
  shop_history_store2: 'person',
  storage_name: 'person',
  shuoBeiNum: 'person',
  taking_url: 'person',

  // his own store, and what he has written under a video and linked to it before it is published
  shopId: 'person',
  storeWord: 'person',
  storage_Data: 'person',

  // lists that are shown until the server answers
  bannerList: 'person',
  advertList: 'person',
  shopList: 'person',
  faddish: 'person',
  typeList: 'person',
  typeList1: 'person',
  advertProductList: 'person',
  activityList: 'person',

  // written as ever, though nothing here reads them
  userIds: 'person',
  userTIMInfo: 'person',
  ShopName: 'person',
  ShopPortraitImageUrl: 'person',
  announcementList: 'person',
  ispromoCode: 'person',

  // pages tell each other by these that there is something new; newer ones do by `personal()`
  isDynamic: 'person',
  isVideo: 'person',
  isNews: 'person',
  isdiscounts: 'person',
  isBiller: 'person',

  // the rider that he is on the rental side
  trip_data: 'rider',
  trip_token: 'rider',
  token: 'rider',
  user: 'rider',
  shop: 'rider',
  order_Detail: 'rider',
  carOpentime: 'rider',
  batteryTime: 'rider',
  markbluenum: 'rider',
  cabinetSwap: 'rider',
  markchargePileNo: 'rider',
  markchargeprice: 'rider',
  markchargestartingprice: 'rider',
} as const satisfies Record<string, 'phone' | 'person' | 'rider'>

export type StoredKey = keyof typeof owners

/** Keys are shared with earlier versions of the app, so a text that is no JSON is taken as it stands. */
function read(text: string | null) {
  if (text === null) return ''
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** What a full storage doesn't take. It lasts as long as the app is open, so that somebody can at least sign in. */
const unkept = new Map<StoredKey, string>()
function remove(...keys: StoredKey[]) {
  for (const key of keys) {
    unkept.delete(key)
    localStorage.removeItem(key)
  }
}
function removeOf(isGone: (owner?: string) => boolean) {
  const keys = [...unkept.keys(), ...Object.keys(localStorage)] as StoredKey[]
  remove(...keys.filter(key => isGone(owners[key])))
}

/** The phone's synchronous key-value storage. A value keeps its type; a missing key reads as ''. */
export const storage = {
  get: <T = string>(key: StoredKey): T | '' => read(unkept.get(key) ?? localStorage.getItem(key)),
  set(key: StoredKey, value: unknown) {
    if (value === undefined) return remove(key)
    const text = JSON.stringify(value)
    try {
      localStorage.setItem(key, text)
      unkept.delete(key)
    } catch {
      unkept.set(key, text)
    }
  },
  remove,
  /** Runs whenever another tab of the browser changes the value. */
  onChange(key: StoredKey, hook: (before: unknown, now: unknown) => void) {
    addEventListener('storage', event => event.key === key && hook(read(event.oldValue), read(event.newValue)))
  },
  /** Forgets the person, and whatever earlier versions of the app have left of him. */
  forgetPerson: () => removeOf(owner => owner !== 'phone'),
  /** Forgets only the rider that he is. */
  forgetRider: () => removeOf(owner => owner === 'rider'),
}
