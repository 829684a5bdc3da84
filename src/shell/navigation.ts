import { computed, reactive, shallowReactive, type Component } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { exitApp, onBackKey } from '@/platform/runtime'
import { Handled } from './errors'

/** A row of the page table. Its path is the address that servers and shared links use. */
export interface PageRow {
  path: string
  title?: string
  /** One of the five tabs; a tab is only ever switched to. */
  isTabBar?: boolean
  /** The phone's back key leaves the app here. */
  isQuit?: boolean
  /** The page draws its own header, or none. */
  ownBar?: boolean
  pullDown?: boolean
  lightText?: boolean
  barColor?: string
  /** Text of the title bar's button, or "icon:" and the name of an icon. */
  button?: string
  /** Missing while nobody has built the screen. */
  screen?: () => Promise<{ default: Component }>
}

export type Query = Record<string, string>
export type QueryInput = Record<string, string | number | boolean | undefined | null>

type Hook = () => unknown
const kinds = ['show', 'hide', 'bottom', 'pullDown', 'back', 'titleButton', 'close'] as const
export type HookKind = (typeof kinds)[number]

/** An open page: one instance of its screen, alive until it leaves the stack. */
export interface OpenPage {
  key: string
  row: PageRow
  query: Query
  /** Its place in the browser's history, which the way back is counted by. */
  position: number
  title: string
  /** Sub-windows that are shown now, by their id. */
  windows: Record<string, boolean>
  hooks: Record<HookKind, Set<Hook>>
}

const rows = new Map<string, PageRow>()
const open = shallowReactive<OpenPage[]>([])

export const openPages = open as readonly OpenPage[]
export const topPage = computed(() => open.at(-1))

const HOME = 'pages/pageTab/home'
const run = Date.now().toString(36)
let pages = 0
const newKey = () => `${run}-${++pages}`

const router = createRouter({
  history: createWebHashHistory(),
  routes: [{ path: '/:path(.*)*', components: {} }],
})

/** Splits "/path?a=b" as servers and scanned codes write it. Tells nothing about whether the page exists. */
export function parsePath(address: string): { path: string; query: Query } {
  const [path, text = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(text)) }
}

export const isTab = (path: string) => !!rows.get(parsePath(path).path)?.isTabBar

function find(address: string, wantsTab?: boolean) {
  const { path, query } = parsePath(address)
  const row = rows.get(path)
  if (!row || (wantsTab !== undefined && !!row.isTabBar !== wantsTab)) throw new Handled(`no such page: ${address}`)
  return { path, query }
}

/** The page and those under it that "back" leads to, the lowest first. */
export function pageStack(): OpenPage[] {
  return open.slice(Math.max(0, open.map(page => !!page.row.isTabBar).lastIndexOf(true)))
}

// One step at a time: a way back takes a moment in the browser, and a page opened meanwhile would get lost.
let steps: Promise<unknown> = Promise.resolve()
function inTurn<T>(step: () => Promise<T>): Promise<T> {
  const result = steps.then(step)
  steps = result.catch(() => {})
  return result
}

let settled: (() => void) | undefined
/** Set while the app itself goes back; its own way back is never held. */
let goingBack = false
let closeAllFor = ''

function go(how: 'push' | 'replace', address: string, query: QueryInput, wantsTab?: boolean, alone = false) {
  return inTurn(async () => {
    const target = find(address, wantsTab)
    const key = newKey()
    if (alone) closeAllFor = key
    await router[how]({
      path: `/${target.path}`,
      query: { ...target.query, ...clean(query) },
      force: true,
      state: { page: key },
    })
  })
}

function clean(query: QueryInput): Query {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(given.map(([name, value]) => [name, String(value)]))
}

/** Opens a page on top. Rejects, quietly, for an unknown path and for a tab. */
export const navigateTo = (address: string, query: QueryInput = {}) => go('push', address, query, false)
/** Opens a page in place of the current one. */
export const redirectTo = (address: string, query: QueryInput = {}) => go('replace', address, query, false)
/** Closes every page and opens one. */
export const reLaunch = (address: string, query: QueryInput = {}) => go('push', address, query, undefined, true)
/** Shows a tab; the pages over the tabs close. The first tab takes the place of the pages that led to it. */
export const switchTab = (address: string) =>
  go(open.some(page => page.row.isTabBar) ? 'push' : 'replace', address, {}, true)

/** Opens what may be a tab or a page, as in an address that a server sent. */
export const openAddress = (address: string, query: QueryInput = {}) =>
  isTab(address) ? switchTab(address) : navigateTo(address, query)

/** Opens a path of our own, which tells a tab by its folder. */
export const goSkip = (path: string) => (path.includes('/pageTab') ? switchTab(path) : navigateTo(path))

/** Closes pages; resolves false when none was left to go back to. */
export function navigateBack(delta = 1): Promise<boolean> {
  return inTurn(async () => {
    const stack = pageStack()
    if (stack.length < 2) return false
    const target = stack[Math.max(0, stack.length - 1 - delta)]
    const arrived = new Promise<void>(resolve => (settled = resolve))
    goingBack = true
    router.go(target.position - stack.at(-1)!.position)
    await arrived
    return true
  })
}

/** Goes back, or to the home tab when fewer pages are open. */
export const backOrHome = async (delta = 1) => {
  if (pageStack().length > delta) await navigateBack(delta)
  else await switchTab(HOME)
}

const held = (page?: OpenPage) => !!page && [...page.hooks.back].some(hook => hook() === true)

/** The user's own way back, by the title arrow or the phone's back key: the page may hold it. */
export async function userBack() {
  const page = topPage.value
  if (held(page)) return
  if (page?.row.isQuit) exitApp()
  else await backOrHome()
}

export function runHooks(page: OpenPage | undefined, kind: HookKind) {
  return Promise.all([...(page?.hooks[kind] ?? [])].map(hook => hook()))
}

/** Starts on the address that the browser holds, or on the first page of the table. */
export async function startNavigation(table: PageRow[]) {
  for (const row of table) rows.set(row.path, row)

  let userWentBack = false
  router.options.history.listen((_to, _from, { delta }) => {
    userWentBack = delta < 0 && !goingBack
  })
  router.beforeEach(to => {
    const left = userWentBack
    userWentBack = false
    if (left && held(topPage.value)) return false
    if (!rows.has(to.path.slice(1))) return { path: `/${table[0].path}`, replace: true }
  })
  router.afterEach((to, _from, failure) => {
    goingBack = false
    if (!failure) settle(to.path.slice(1), to.query as Query)
    settled?.()
    settled = undefined
  })
  onBackKey(() => void userBack())
  await router.replace(router.options.history.location)
}

function settle(path: string, query: Query) {
  const row = rows.get(path)!
  // an address typed by hand has no page of ours in its state yet
  const key: string = history.state.page ?? newKey()
  if (!history.state.page) history.replaceState({ ...history.state, page: key }, '')
  const position: number = history.state.position

  const before = topPage.value
  const found = open.find(page => (row.isTabBar ? page.row === row : page.key === key) && closeAllFor !== key)
  const page: OpenPage =
    found ??
    shallowReactive({
      key,
      row,
      query: { ...query },
      position,
      title: row.title ?? '',
      windows: reactive({}),
      hooks: Object.fromEntries(kinds.map(kind => [kind, new Set<Hook>()])) as OpenPage['hooks'],
    })
  const stays = (other: OpenPage) =>
    closeAllFor !== key && other !== page && (other.row.isTabBar || (!row.isTabBar && other.position < position))
  const closed = open.filter(other => other !== page && !stays(other))
  open.splice(0, open.length, ...open.filter(stays), page)
  page.position = position
  closeAllFor = ''

  if (before && before !== page) void runHooks(before, 'hide')
  for (const other of closed) void runHooks(other, 'close')
  if (found && found !== before) void runHooks(page, 'show')
}
