import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import type { ChatMessage, Conversation } from '@/platform/chatClient'
import { storage } from '@/platform/storage'

/** A person in a chat; the signed-in user's own record also carries the signature to log in with. */
export interface ChatUserInfo {
  userId: string
  userSig?: string
  user?: string
  img?: string
  [field: string]: unknown
}

/** Unread counts: system messages, commission notices, announcements, friend requests and chats. */
export interface MessageNum {
  messageNum0?: number
  messageNum1?: number
  messageNum2?: number
  messageNum3?: number
  SumCount?: number
  IMCount?: number
  allCount?: number
}

/** What the first login collects before the profile is saved. */
export interface UserForm {
  Token?: string
  userPhone?: string
  LoginType?: string
  UserName?: string
  UserPicture?: string
  UserSex?: number
  userBirthday?: string
  tagId?: string
  UserOccupation?: string
  profession?: string
  income?: string
  label?: string[]
}

/** The order that the payment page is to collect. */
export interface PayType {
  payOrderTypeEnum?: number
  payOrderTypeLine?: boolean
  payprice?: number
  /** How long it can still be paid, in ms. */
  paytime?: number
  [field: string]: unknown
}

export interface RecentPlace {
  address: string
  city?: string
  [field: string]: unknown
}

type Row = Record<string, any>

const RECENT_PLACES = 5

/** What pages hand to each other. Pages change a field only through its method; only `address` is stored. */
export const useAppStore = defineStore('app', {
  state: () => ({
    isLogin: false,
    isSDKReady: false,
    isSocketOpen: false,
    pingpangTimes: null as ReturnType<typeof setInterval> | null,
    messageNum: {} as MessageNum,
    conversationActive: {} as Partial<Conversation>,
    toUserInfo: {} as Partial<ChatUserInfo>,
    conversationList: [] as Conversation[],
    currentMessageList: [] as ChatMessage[],
    shopInfo: {} as Row,
    bookList: [] as Row[],
    labelList: [] as Row[],
    userForm: {} as UserForm,
    payType: {} as PayType,
    orderId: [] as string | string[],
    isOperation: true,
    /** What came with a stored-value card that was just paid for; told once. */
    couponMoney: 0,
    payUrl: '',
    cartId: [] as string[],
    shopId: [] as string[],
    /** Place of the chosen address in the server's list; the list may be reordered, so `deliveryId` decides. */
    orderAddress: '' as number | '',
    deliveryId: '',
    commentInfo: {} as Row,
    presentInfo: {} as Row,
    viewUrl: '',
    /** The shop of a partner, whose orders are paid in the app. */
    viewSells: false,
    userPhone: {} as { oldPhone?: string; oldCode?: string },
    UserIds: '',
    playvideo: {} as Row,
    city: '深圳',
    citys: '深圳',
    takcity: '',
    start: {} as Partial<RecentPlace>,
    end: {} as Partial<RecentPlace>,
    address: storage.get<RecentPlace[]>('address') || [],
  }),
  getters: {
    getmessageNum: state => state.messageNum,
  },
  actions: {
    /** The next user of this phone starts afresh; the connection and the place stay as they are. */
    forgetUser() {
      const { isLogin, isSDKReady, isSocketOpen, pingpangTimes, city, citys, userForm } = this
      this.$reset()
      this.$patch({ isLogin, isSDKReady, isSocketOpen, pingpangTimes, city, citys, userForm })
    },
    toggleIsLogin(flag?: boolean) {
      this.isLogin = flag ?? !this.isLogin
    },
    toggleIsSDKReady(flag?: boolean) {
      this.isSDKReady = flag ?? !this.isSDKReady
    },
    reset() {
      this.isLogin = false
      this.isSDKReady = false
    },
    socketIsOpen(flag: boolean) {
      this.isSocketOpen = flag
    },
    setTimes(timer: ReturnType<typeof setInterval> | null) {
      this.pingpangTimes = timer
    },
    setmessageNum(counts: MessageNum) {
      this.messageNum = counts
    },
    createConversationActive(peer: ChatUserInfo) {
      this.conversationActive = { conversationID: `C2C${peer.userId}` }
      this.toUserInfo = peer
      this.currentMessageList = []
    },
    updateConversationActive({ conversation, user }: { conversation: Conversation; user: ChatUserInfo }) {
      this.conversationActive = { ...conversation }
      this.toUserInfo = user
      this.currentMessageList = []
    },
    updateConversationList(list: Conversation[]) {
      this.conversationList = list
    },
    /** A long chat is replaced as a whole; watching each of its messages would slow it down. */
    showMessages(messages: ChatMessage[]) {
      this.currentMessageList = markRaw(messages)
    },
    /** Messages of other chats than the open one are dropped, and those that are there already. */
    pushCurrentMessageList(messages: ChatMessage | ChatMessage[]) {
      const open = this.conversationActive.conversationID
      const fresh = this.unseen([messages].flat()).filter(message => message.conversationID === open)
      if (fresh.length) this.showMessages([...this.currentMessageList, ...fresh])
    },
    unshiftCurrentMessageList(messages?: ChatMessage[]) {
      if (messages) this.showMessages([...this.unseen(messages), ...this.currentMessageList])
    },
    /** History and events may bring the same message. */
    unseen(messages: ChatMessage[]) {
      const known = new Set(this.currentMessageList.map(({ ID }) => ID))
      return messages.filter(({ ID }) => !known.has(ID))
    },
    dropMessages(isGone: (message: ChatMessage) => boolean) {
      this.showMessages(this.currentMessageList.filter(message => !isGone(message)))
    },
    /** What has become of an own message. */
    settleMessage(ID: string, sent: Partial<ChatMessage>) {
      this.showMessages(
        this.currentMessageList.map(message =>
          message.ID === ID ? { ...message, state: undefined, ...sent } : message,
        ),
      )
    },
    setShopInfo(goods: Row) {
      this.shopInfo = goods
    },
    setbookList(list: Row[]) {
      this.bookList = list
    },
    setLabel(list: Row[]) {
      this.labelList = list
    },
    delLabel() {
      this.labelList = []
    },
    setForm(fields: UserForm) {
      this.userForm = { ...this.userForm, ...fields }
    },
    delForm() {
      this.userForm = {}
    },
    setPaytype(payType: PayType) {
      this.payType = payType
    },
    setOrderId(orderId: string | string[]) {
      this.orderId = orderId
    },
    setorderState(reload: boolean) {
      this.isOperation = reload
    },
    setCouponMoney(amount: number) {
      this.couponMoney = amount
    },
    setPay(address: string) {
      this.payUrl = address
    },
    setCartId(ids: string[]) {
      this.cartId = ids
    },
    setShopId(ids: string[]) {
      this.shopId = ids
    },
    setAddress(index: number | '', deliveryId = '') {
      this.orderAddress = index
      this.deliveryId = deliveryId
    },
    setInfo(order: Row) {
      this.commentInfo = order
    },
    setPresentInfo(gift: Row) {
      this.presentInfo = gift
    },
    setUrl(address: string, sells = false) {
      this.viewUrl = address
      this.viewSells = sells
    },
    setUserPhone(phone: { oldPhone?: string; oldCode?: string }) {
      this.userPhone = phone
    },
    setUserIds(id: string) {
      this.UserIds = id
    },
    setPlayvideo(video: Row) {
      this.playvideo = video
    },
    delPlayvideo() {
      this.playvideo = {}
    },
    setCity(name: string) {
      this.city = name
    },
    setCitys(name: string) {
      this.citys = name
    },
    settakCity(name: string) {
      this.takcity = name
    },
    deltakCity() {
      this.takcity = ''
    },
    getStart(place: RecentPlace) {
      this.start = place
      this.rememberPlace(place)
    },
    getEnd(place: RecentPlace) {
      this.end = place
      this.rememberPlace(place)
    },
    rememberPlace(place: RecentPlace) {
      if (!this.address.some(known => known.address === place.address))
        this.address = [place, ...this.address].slice(0, RECENT_PLACES)
      storage.set('address', this.address)
    },
  },
})
