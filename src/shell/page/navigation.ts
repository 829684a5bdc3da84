import { computed, reactive, shallowReactive, type Component } from 'vue'
import { addressBar } from '@/platform/addressBar'
import { isPhone } from '@/platform/runtime'
import { Handled, isLost, Lost } from '../api/errors'

/** A row of the page table. Its path is the address that servers and shared links use. */
export interface PageRow {
  path: string
  title?: string
  /** One of the five tabs; a tab is only ever switched to. */
  isTabBar?: boolean
  /** A dark page, and the bar of the tabs goes with it. */
  isDark?: boolean
  /** The way back leaves the app here. */
  isQuit?: boolean
  /** Nothing opens while this page is shown; only a relaunch leads away from it. */
  isAlone?: boolean
  /** Only the app itself opens it, no scanned code: it pays, binds an account or signs out. */
  isInner?: boolean
  /** Ways over the web end here, and say in the address how they went. */
  isReturn?: boolean
  /**
   * Only links lead here, people who may have neither the app nor a login. It takes them to neither a login nor the
   * tabs. Other pages do so where a shared link has opened them.
   */
  isLanding?: boolean
  /** The tab that its way back leads to when nothing lies under it; by itself the home tab. */
  tab?: string
  /** The page draws its own header, or none. */
  ownBar?: boolean
  pullDown?: boolean
  lightText?: boolean
  barColor?: string
  /** Text of the title bar's button, or "icon:" and the name of an icon. */
  button?: string
  /** What a button with an icon does, for those who can't see it. */
  buttonName?: string
  screen: () => Promise<{ default: Component }>
}

export type Query = Record<string, string>
export type QueryInput = Record<string, string | number | boolean | undefined | null>

type Hook = () => unknown
const kinds = ['show', 'hide', 'bottom', 'pullDown', 'back', 'titleButton', 'tabTap', 'close'] as const
export type HookKind = (typeof kinds)[number]

/** An open page: one instance of its screen, alive until it leaves the stack. */
export interface OpenPage {
  key: string
  row: PageRow
  query: Query
  title: string
  /** Sub-windows that are shown now, by their id. */
  windows: Record<string, boolean>
  hooks: Record<HookKind, Set<Hook>>
  /** Why something that the page loads by itself is missing, '' when nothing is. */
  loss: string
  /** How many parts stand in for what isn't there yet. They tell of the loss in its place. */
  waiting: number
}

const rows = new Map<string, PageRow>()
const addRows = (more: PageRow[]) => more.forEach(row => rows.has(row.path) || rows.set(row.path, row))
let askForOthers: () => Promise<PageRow[]>
let others: Promise<void> | undefined
/** Brings the table of the pages that the app doesn't start with. */
export function loadTable() {
  return (others ??= askForOthers().then(addRows, () => {
    others = undefined
    throw new Lost('网络错误，请重试', topPage.value?.key)
  }))
}
const open = shallowReactive<OpenPage[]>([])

export const openPages = open as readonly OpenPage[]
export const topPage = computed(() => open.at(-1))

const HOME = 'pages/pageTab/home'
let opened = 0

/** Splits "/path?a=b" as servers and scanned codes write it. Tells nothing about whether the page exists. */
export function parsePath(address: string): { path: string; query: Query } {
  const [path, text = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(text)) }
}

function writePath({ row: { path }, query }: OpenPage) {
  const text = new URLSearchParams(query).toString()
  return text ? `${path}?${text}` : path
}

async function findRow(address: string) {
  const { path } = parsePath(address)
  if (!rows.has(path)) await loadTable()
  return rows.get(path)
}
export const isPage = async (address: string) => !!(await findRow(address))
export const isInner = async (address: string) => !!(await findRow(address))?.isInner

/**
 * Does something about a page: at once, or when the table with it is there. Whoever has gone on by then is where he
 * wants to be.
 */
async function withRow(address: string, go: (row?: PageRow) => unknown) {
  const from = topPage.value
  const { path } = parsePath(address)
  if (!rows.has(path)) await loadTable()
  if (topPage.value === from) await go(rows.get(path))
}

/** The page and those under it that "back" leads to, the lowest first. */
export function pageStack(): OpenPage[] {
  return open.slice(Math.max(0, open.map(page => !!page.row.isTabBar).lastIndexOf(true)))
}

/** A new page for an address. Throws, quietly, when there is none, and when `tab` says otherwise than the page table. */
function pageAt(address: string, given: QueryInput = {}, tab?: boolean) {
  const { path, query } = parsePath(address)
  const row = rows.get(path)
  if (!row || (tab !== undefined && !!row.isTabBar !== tab)) {
    console.warn(`no such page: ${address}`)
    throw new Handled(`no such page: ${address}`)
  }
  return newPage(row, { ...query, ...clean(given) })
}

function clean(query: QueryInput): Query {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(given.map(([name, value]) => [name, String(value)]))
}

/** Changes which pages are open, at once, and tells those whom it concerns. */
function change(pages: OpenPage[], isRelaunch = false) {
  const before = [...open]
  const left = before.at(-1)
  // the browser may stand at an address that was typed
  if (left?.row.isAlone && !isRelaunch) return addressBar.show(writePath(left))
  const page = pages.at(-1)!
  open.splice(0, open.length, ...pages)
  addressBar.show(writePath(page))

  if (left && left !== page) void runHooks(left, 'hide')
  for (const other of before) if (!pages.includes(other)) void runHooks(other, 'close')
  if (left !== page && before.includes(page)) void runHooks(page, 'show')
}

/** Opens a page on top. Rejects, quietly, for an unknown path and for a tab. */
export async function navigateTo(address: string, query: QueryInput = {}) {
  await withRow(address, () => change([...open, pageAt(address, query, false)]))
}
/** Opens a page in place of the current one; a tab stays under it. */
export async function redirectTo(address: string, query: QueryInput = {}) {
  await withRow(address, () =>
    change([...open.filter(page => page.row.isTabBar || page !== topPage.value), pageAt(address, query, false)]),
  )
}
/** Closes every page, and whatever lies over them, and opens one. */
export async function reLaunch(address: string, query: QueryInput = {}) {
  const page = pageAt(address, query)
  while (closeOverlay());
  change([page], true)
}
/** Shows a tab; the pages over the tabs close. */
export async function switchTab(address: string) {
  await withRow(address, () => {
    const page = pageAt(address, {}, true)
    const tabs = open.filter(({ row }) => row.isTabBar)
    change([...tabs.filter(({ row }) => row !== page.row), tabs.find(({ row }) => row === page.row) ?? page])
  })
}

/** Anybody can write an address: what pays or binds hears nothing of what it says. */
const harmless = (address: string, row?: PageRow) => (row?.isInner && !row.isReturn ? row.path : address)
export const openOutsideAddress = async (address: string) =>
  openAddress(harmless(address, await findRow(address).catch(() => undefined)))

/** Opens what may be a tab or a page, as in an address that a server sent. */
export const openAddress = (address: string, query: QueryInput = {}) =>
  withRow(address, row => (row?.isTabBar ? switchTab(address) : navigateTo(address, query)))

/** Opens a path of our own, which tells a tab by its folder. */
export const goSkip = (path: string) => (path.includes('/pageTab') ? switchTab(path) : navigateTo(path))

/** Closes a page, by itself the one on top, and more under it. When nothing else is open its tab follows. */
export async function navigateBack(delta = 1, page = topPage.value) {
  const last = open.indexOf(page!)
  const rest = open.filter(({ row }, index) => row.isTabBar || index > last || index <= last - delta)
  if (rest.length && rest.length < open.length) change(rest)
  else if (page === topPage.value) await switchTab(page?.row.tab ?? HOME)
}

/** Closes what stands over all pages; true when there was something. */
let closeOverlay = () => false
export const onBackOverPages = (close: () => boolean) => void (closeOverlay = close)

/** Whoever came last is asked first: a pop-up lies over the page that opened it. */
const held = (page?: OpenPage) =>
  closeOverlay() || (!!page && [...page.hooks.back].reverse().some(hook => hook() === true))

/** Closes what lies over the page, and leaves that where it is. */
export const closeTopLayer = () => held(topPage.value)

/** Is the page shown to somebody who has come by a link, and may have neither the app nor a login? */
export const isLanding = ({ row, query }: OpenPage) => !!row.isLanding || isShared(query)
/** Has a shared link opened the page in a browser? */
export const isShared = ({ fromShare }: { fromShare?: string }) => !!fromShare && !isPhone

/** Does the way back leave the app here? */
export const isWayOut = (page: OpenPage) => !!page.row.isQuit || (isLanding(page) && pageStack()[0] === page)

/** The user's own way back, by title arrow, key or browser: the page may hold it. False when it leaves the app. */
export function userBack() {
  const page = topPage.value
  if (held(page)) return true
  if (page && isWayOut(page)) return false
  void navigateBack()
  return true
}

/**
 * Runs what a page does at a point of its life. What it loads then and doesn't get is said in the page, which keeps
 * what it had.
 */
export async function runHook(page: OpenPage, hook: Hook) {
  try {
    await hook()
  } catch (error) {
    if (!isLost(error)) throw error
    page.loss = error.message
  }
}
export function runHooks(page: OpenPage | undefined, kind: HookKind) {
  if (!page) return Promise.resolve([])
  if (kind === 'show') page.loss = ''
  return Promise.all([...page.hooks[kind]].map(hook => runHook(page, hook)))
}

/**
 * Starts on the address that the browser holds, or on the first page of the table; `more` brings the other pages.
 * `receive` may name another address for whoever comes by one.
 */
export function startNavigation(
  table: PageRow[],
  more: () => Promise<PageRow[]>,
  receive = (address: string) => address,
) {
  addRows(table)
  askForOthers = more
  const [{ path: first }] = table
  async function openTyped(typed: string, isOwn: boolean) {
    const address = receive(typed)
    const row = address ? await findRow(address).catch(() => undefined) : undefined
    await openAddress(row ? (isOwn ? address : harmless(address, row)) : first)
  }
  addressBar.start((address, isOwn) => void openTyped(address, isOwn), userBack)
}

const closings = new Map<string, Hook>()
/** What a page leaves behind when it closes, be it before its screen was there. */
export const whenClosed = (path: string, hook: Hook) => void closings.set(path, hook)

function newPage(row: PageRow, query: Query): OpenPage {
  const page: OpenPage = shallowReactive({
    key: String(++opened),
    row,
    query,
    title: row.title ?? '',
    windows: reactive({}),
    hooks: Object.fromEntries(kinds.map(kind => [kind, new Set<Hook>()])) as OpenPage['hooks'],
    loss: '',
    waiting: 0,
  })
  const closing = closings.get(row.path)
  if (closing) page.hooks.close.add(closing)
  return page
}

/** Somebody else holds the phone now: of the pages under the top one only the tabs stay, and they begin anew. */
export function forgetPages() {
  const tabs = open.slice(0, -1).filter(({ row }) => row.isTabBar)
  change([...tabs.map(({ row }) => newPage(row, {})), topPage.value!])
}
