import { type Component, computed, shallowReactive } from 'vue'
import { addressBar } from '@/platform/addressBar'
import { isPhone } from '@/platform/runtime'
import { Failed, Handled, Lost } from '../api/errors'
import { writeQuery } from '../text/text'
import { paths } from './paths'

/** A row of the page table. Its path is the address that servers and shared links use. */
export interface PageRow {
  path: string
  title?: string
  /** One of the five tabs; a tab is only ever switched to. */
  isTabBar?: boolean
  /** A dark page; the tab bar is dark as well. */
  isDark?: boolean
  /** Going back from here leaves the app. */
  isQuit?: boolean
  /** Blocks all navigation but `reLaunch` while it is open. */
  isAlone?: boolean
  /** Can't be opened from outside, by a scanned code or a typed address: it pays, binds an account or signs out. */
  isInner?: boolean
  /** External web flows return to it with their result in the query. */
  isReturn?: boolean
  /** Needs no login, such as goods and articles: who won't sign in again once his has ended goes on as a visitor. */
  forAll?: boolean
  /**
   * A landing page: its visitors may have neither the app nor a login, so it never redirects to the login or the tabs.
   * Other pages behave so when a shared link has opened them.
   */
  isLanding?: boolean
  /** The tab to go back to when the stack is empty; the home tab by default. */
  tab?: string
  /** The page draws its own header, or none. */
  ownBar?: boolean
  pullDown?: boolean
  /** Of the rental side: main buttons and chosen things are green there, prices stay red. */
  isRental?: boolean
  /** For a bar of its own: the phone writes its time and battery in white there. */
  lightText?: boolean
  /** Of the title bar, whose text is white then. */
  barColor?: string
  /** Text of the title bar's button. With an icon only those hear it who can't see that. */
  button?: string
  icon?: () => Promise<{ default: Component }>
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
  hooks: Record<HookKind, Set<Hook>>
  /** The error of a failed load, shown at the foot of the page; '' when there is none. */
  loss: string
  /** How many loading placeholders are shown. They show the error themselves. */
  waiting: number
  /** The user has touched it since it began to load. Until then it asks for everything by itself. */
  isTouched: boolean
  /** Whoever holds the phone now sees nothing of its last user. What he has typed is there again once he signs in. */
  isPrivate: boolean
}

const rows = new Map<string, PageRow>()
const addRows = (more: PageRow[]) => more.forEach(row => rows.has(row.path) || rows.set(row.path, row))
let askForOthers: () => Promise<PageRow[]>
let others: Promise<void> | undefined
/** Loads the page table of the areas, which isn't part of the first script. */
export function loadTable() {
  return (others ??= askForOthers().then(addRows, () => {
    others = undefined
    throw new Lost('网络错误，请重试', topPage.value?.key)
  }))
}
const open = shallowReactive<OpenPage[]>([])

export const openPages = open as readonly OpenPage[]
export const topPage = computed(() => open.at(-1))

let opened = 0

/** Splits "/path?a=b" as servers and scanned codes write it, where a "+" stands for itself. The page need not exist. */
export function parsePath(address: string): { path: string; query: Query } {
  const [path, text = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(text.replace(/\+/g, '%2B'))) }
}

function writePath({ row: { path }, query }: OpenPage) {
  const text = writeQuery(query)
  return text ? `${path}?${text}` : path
}

/** The row of an address in the page table; undefined when there is no such page. */
export async function findRow(address: string) {
  const { path } = parsePath(address)
  if (!rows.has(path)) await loadTable()
  return rows.get(path)
}

/** Counts the ways that were begun, also those that lead to where the user is already. */
let ways = 0
/** Runs `go` with the row of a page, once the page table is loaded. Does nothing when the user has gone another way. */
async function withRow(address: string, go: (row?: PageRow) => unknown) {
  const own = ++ways
  const { path } = parsePath(address)
  if (!rows.has(path)) await loadTable()
  if (own === ways) await go(rows.get(path))
}

/** The stack from the current tab up to the page on top. */
export function pageStack(): OpenPage[] {
  return open.slice(Math.max(0, open.map(page => !!page.row.isTabBar).lastIndexOf(true)))
}

/** A new page for an address. Throws a `Handled` when there is none, or when `tab` contradicts the page table. */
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

/** Replaces the list of open pages and runs the hooks of the pages concerned. */
function change(pages: OpenPage[], isRelaunch = false) {
  ways++
  const before = [...open]
  const left = before.at(-1)
  // a typed address may have changed the address bar already
  if (left?.row.isAlone && !isRelaunch) return addressBar.show(writePath(left))
  const last = pages.pop()!
  // for a visitor it begins anew, without what it knew of its user
  const page = last.isPrivate && last.row.forAll ? newPage(last.row, last.query) : last
  pages.push(page)
  open.splice(0, open.length, ...pages)
  addressBar.show(writePath(page))

  if (left && left !== page) void runHooks(left, 'hide')
  for (const other of before) if (!pages.includes(other)) void runHooks(other, 'close')
  if (left === page || !before.includes(page)) return
  page.isTouched = false
  void loadAgain(page)
}

/** Pushes a page. Rejects with a `Handled` for an unknown path and for a tab. */
export async function navigateTo(address: string, query: QueryInput = {}) {
  await withRow(address, () => change([...open, pageAt(address, query, false)]))
}
/** Replaces the current page; a tab stays under the new one. */
export async function redirectTo(address: string, query: QueryInput = {}) {
  await withRow(address, () =>
    change([...open.filter(page => page.row.isTabBar || page !== topPage.value), pageAt(address, query, false)]),
  )
}
/** Closes all pages and overlays and opens one page. `under` is the page to go back to. */
export async function reLaunch(address: string, query: QueryInput = {}, under?: string) {
  const pages = [...(under ? [pageAt(under)] : []), pageAt(address, query)]
  while (closeOverlay());
  change(pages, true)
}
/** Switches to a tab and closes the pages above the tabs. */
export async function switchTab(address: string) {
  await withRow(address, () => {
    const page = pageAt(address, {}, true)
    const tabs = open.filter(({ row }) => row.isTabBar)
    change([...tabs.filter(({ row }) => row !== page.row), tabs.find(({ row }) => row === page.row) ?? page])
  })
}

/** Drops the query of inner pages: an address from outside must not control a payment or a binding. */
const harmless = (address: string, row?: PageRow) => (row?.isInner && !row.isReturn ? row.path : address)
export const openOutsideAddress = async (address: string) =>
  openAddress(harmless(address, await findRow(address).catch(() => undefined)))

/** Opens an address that may be a tab or a page, as servers send them. */
const openAddress = (address: string) =>
  withRow(address, row => (row?.isTabBar ? switchTab(address) : navigateTo(address)))

/** Opens one of the app's own paths, where the folder tells whether it is a tab. */
export const goSkip = (path: string) => (path.includes('/pageTab') ? switchTab(path) : navigateTo(path))

/** Closes `delta` pages, from `page` downwards. Opens its tab when no page is left. */
export async function navigateBack(delta = 1, page = topPage.value) {
  const last = open.indexOf(page!)
  const rest = open.filter(({ row }, index) => row.isTabBar || index > last || index <= last - delta)
  if (rest.length && rest.length < open.length) change(rest)
  else if (page === topPage.value) await switchTab(page?.row.tab ?? paths.home)
}

/** Closes the overlay that covers all pages; returns whether there was one. */
let closeOverlay = () => false
export const onBackOverPages = (close: () => boolean) => void (closeOverlay = close)

/** Overlays first, then the page's back hooks, the newest first: a pop-up covers the page that opened it. */
const held = (page?: OpenPage) =>
  closeOverlay() || (!!page && [...page.hooks.back].reverse().some(hook => hook() === true))

/** Closes the top overlay or sheet, without leaving the page. */
export const closeTopLayer = () => held(topPage.value)

/** Is it a landing page for visitors who may have neither the app nor a login? */
export const isLanding = ({ row, query }: OpenPage) => !!row.isLanding || isShared(query)
/** Has a shared link opened the page in a browser? */
export const isShared = ({ fromShare }: { fromShare?: string }) => !!fromShare && !isPhone

/** Does going back from this page leave the app? */
export const isWayOut = (page: OpenPage) => !!page.row.isQuit || (isLanding(page) && pageStack()[0] === page)

/** The user goes back, by title arrow, back key or browser. The page may prevent it. Returns false when that leaves the app. */
export function userBack() {
  const page = topPage.value
  if (held(page)) return true
  if (page && isWayOut(page)) return false
  void navigateBack()
  return true
}

/**
 * Runs a life-cycle hook. A failed load is shown at the foot of the page, which keeps the data that it has.
 */
export async function runHook(page: OpenPage, hook: Hook) {
  try {
    await hook()
  } catch (error) {
    if (!(error instanceof Failed)) throw error
    page.loss = error.message
  }
}
export function runHooks(page: OpenPage | undefined, kind: HookKind) {
  if (!page) return Promise.resolve([])
  if (kind === 'show') page.loss = ''
  return Promise.all([...page.hooks[kind]].map(hook => runHook(page, hook)))
}
/** Runs the show hooks without the user: the page is on top again, or follows what happens elsewhere. */
export function loadAgain(page = topPage.value) {
  const { isTouched = false } = page ?? {}
  if (page) page.isTouched = false
  const loading = runHooks(page, 'show')
  // what he is doing meanwhile goes on, such as a scan
  if (page) page.isTouched = isTouched
  return loading
}

/**
 * Opens the page at the browser's address, or the first one of the table. `more` loads the rest of the page table;
 * `receive` may redirect an incoming address.
 */
export function startNavigation(
  table: PageRow[],
  more: () => Promise<PageRow[]>,
  receive: (address: string) => string,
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
/** Registers a close hook by path, which also runs when the page closes before its component has loaded. */
export const whenClosed = (path: string, hook: Hook) => void closings.set(path, hook)

function newPage(row: PageRow, query: Query): OpenPage {
  const page: OpenPage = shallowReactive({
    key: String(++opened),
    row,
    query,
    title: row.title ?? '',
    hooks: Object.fromEntries(kinds.map(kind => [kind, new Set<Hook>()])) as OpenPage['hooks'],
    loss: '',
    waiting: 0,
    isTouched: false,
    isPrivate: false,
  })
  const closing = closings.get(row.path)
  if (closing) page.hooks.close.add(closing)
  return page
}

/** Another user has signed in: closes the pages under the top one and resets the tabs. */
export function forgetPages() {
  const tabs = open.slice(0, -1).filter(({ row }) => row.isTabBar)
  change([...tabs.map(({ row }) => newPage(row, {})), topPage.value!])
}
