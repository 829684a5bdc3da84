import { computed, reactive, shallowReactive, type Component } from 'vue'
import { addressBar, type HistoryEntry } from '@/platform/addressBar'
import { exitApp, onBackKey } from '@/platform/runtime'
import { useAction } from './action'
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
  /** What a button with an icon does, for those who can't see it. */
  buttonName?: string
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
let entryPath = ''
const run = Date.now().toString(36)
let pages = 0
const newKey = () => `${run}-${++pages}`

/** Splits "/path?a=b" as servers and scanned codes write it. Tells nothing about whether the page exists. */
export function parsePath(address: string): { path: string; query: Query } {
  const [path, text = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(text)) }
}

function writePath(path: string, query: Query) {
  const text = new URLSearchParams(query).toString()
  return text ? `${path}?${text}` : path
}

export const isTab = (path: string) => !!rows.get(parsePath(path).path)?.isTabBar

/** The page and those under it that "back" leads to, the lowest first. */
export function pageStack(): OpenPage[] {
  return open.slice(Math.max(0, open.map(page => !!page.row.isTabBar).lastIndexOf(true)))
}

// One step at a time: a way back takes a moment in the browser, and a page opened meanwhile would get lost.
let steps: Promise<unknown> = Promise.resolve()
function inTurn<T>(step: () => T | Promise<T>): Promise<T> {
  const result = steps.then(step)
  steps = result.catch(() => {})
  return result
}

interface Opening {
  how: 'push' | 'replace'
  /** Whether the page has to be a tab, or must not be one. */
  tab?: boolean
  /** Closes every other page. */
  alone?: boolean
}

function go(address: string, given: QueryInput, { how, tab, alone }: Opening) {
  return inTurn(() => {
    const { path, query } = parsePath(address)
    const row = rows.get(path)
    if (!row || (tab !== undefined && !!row.isTabBar !== tab)) throw new Handled(`no such page: ${address}`)
    const full = { ...query, ...clean(given) }
    const position = topPage.value ? topPage.value.position + (how === 'push' ? 1 : 0) : 0
    const entry = { page: newKey(), position }
    addressBar[how](writePath(path, full), entry)
    show(row, full, entry, alone)
  })
}

function clean(query: QueryInput): Query {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(given.map(([name, value]) => [name, String(value)]))
}

/** Opens a page on top. Rejects, quietly, for an unknown path and for a tab. */
export const navigateTo = (address: string, query: QueryInput = {}) => go(address, query, { how: 'push', tab: false })
/** Opens a page in place of the current one. */
export const redirectTo = (address: string, query: QueryInput = {}) =>
  go(address, query, { how: 'replace', tab: false })
/** Closes every page and opens one. */
export const reLaunch = (address: string, query: QueryInput = {}) => go(address, query, { how: 'push', alone: true })
/** Shows a tab; the pages over the tabs close. The first tab takes the place of the pages that led to it. */
export const switchTab = (address: string) =>
  go(address, {}, { how: open.some(page => page.row.isTabBar) ? 'push' : 'replace', tab: true })

/** Opens what may be a tab or a page, as in an address that a server sent. */
export const openAddress = (address: string, query: QueryInput = {}) =>
  isTab(address) ? switchTab(address) : navigateTo(address, query)

/** Opens a path of our own, which tells a tab by its folder. */
export const goSkip = (path: string) => (path.includes('/pageTab') ? switchTab(path) : navigateTo(path))

/** Set while the app itself goes back; its own way back is never held. */
let arrived: (() => void) | undefined

/** Shows an open page where the browser stands now. */
function comeTo({ row, query, key }: OpenPage) {
  const entry = { page: key, position: topPage.value!.position }
  addressBar.replace(writePath(row.path, query), entry)
  show(row, query, entry)
}

/** Closes pages; resolves false when none was left to go back to. */
export function navigateBack(delta = 1): Promise<boolean> {
  return inTurn(async () => {
    const stack = pageStack()
    if (stack.length < 2) return false
    const target = stack[Math.max(0, stack.length - 1 - delta)]
    const steps = target.position - stack.at(-1)!.position
    if (steps < 0)
      await new Promise<void>(resolve => {
        arrived = resolve
        addressBar.go(steps)
      })
    // a tab under a page may have no step of the browser there: it was opened later, or the page in its place
    if (topPage.value !== target) comeTo(target)
    return true
  })
}

/** Goes back, or to the home tab when fewer pages are open. */
export const backOrHome = async (delta = 1) => {
  if (pageStack().length > delta) await navigateBack(delta)
  else await switchTab(HOME)
}

/** Closes what stands over all pages; true when there was something. */
let closeOverlay = () => false
export const onBackOverPages = (close: () => boolean) => void (closeOverlay = close)

/** Whoever came last is asked first: a pop-up lies over the page that opened it. */
const held = (page?: OpenPage) =>
  closeOverlay() || (!!page && [...page.hooks.back].reverse().some(hook => hook() === true))

/** The user's own way back, by the title arrow or the phone's back key: the page may hold it. */
export const userBack = useAction(async () => {
  const page = topPage.value
  if (held(page)) return
  if (page?.row.isQuit) exitApp()
  else await backOrHome()
})

export function runHooks(page: OpenPage | undefined, kind: HookKind) {
  return Promise.all([...(page?.hooks[kind] ?? [])].map(hook => hook()))
}

/** Starts on the address that the browser holds, or on the first page of the table. */
export function startNavigation(table: PageRow[]) {
  for (const row of table) rows.set(row.path, row)
  entryPath = table[0].path
  addressBar.onMove(moved)
  onBackKey(() => void userBack())
  moved()
}

function newPage(row: PageRow, query: Query, { page: key, position }: HistoryEntry): OpenPage {
  return shallowReactive({
    key,
    row,
    query,
    position,
    title: row.title ?? '',
    windows: reactive({}),
    hooks: Object.fromEntries(kinds.map(kind => [kind, new Set<Hook>()])) as OpenPage['hooks'],
  })
}

/** Empties the pages under the top one: each keeps its place and begins anew when it is next seen. */
export function renewPages() {
  const under = open.slice(0, -1)
  const renewed = under.map(({ row, query, position }) => newPage(row, query, { page: newKey(), position }))
  open.splice(0, under.length, ...renewed)
}

/** Set while a held page takes the browser back to its own address. */
let restored: (() => void) | undefined

/**
 * The browser has gone back already when a page is asked whether it holds. What the page opens instead waits
 * until the browser stands at the page's own address again.
 */
function holdsBrowser(page: OpenPage, steps: number) {
  let settle!: () => void
  const settled = new Promise<void>(resolve => (settle = resolve))
  void inTurn(() => settled)
  const isHeld = held(page)
  if (!isHeld) settle()
  else {
    restored = settle
    addressBar.go(steps)
  }
  return isHeld
}

/** The browser stands at another address: the page of that entry is shown, or opened again. */
function moved() {
  if (restored) {
    restored()
    return void (restored = undefined)
  }
  const done = arrived
  arrived = undefined
  const before = topPage.value
  const known = addressBar.entry()
  const stepsBack = !done && before && known ? before.position - known.position : 0
  if (stepsBack > 0 && holdsBrowser(before!, stepsBack)) return
  const { path, query } = parsePath(addressBar.address())
  const row = rows.get(path) ?? rows.get(entryPath)!
  const entry = known ?? { page: newKey(), position: before ? before.position + 1 : 0 }
  if (!known || row.path !== path) addressBar.replace(writePath(row.path, query), entry)
  show(row, query, entry)
  done?.()
}

function show(row: PageRow, query: Query, { page: key, position }: HistoryEntry, alone = false) {
  const before = topPage.value
  const found = alone ? undefined : open.find(page => (row.isTabBar ? page.row === row : page.key === key))
  const page = found ?? newPage(row, query, { page: key, position })
  const stays = (other: OpenPage) =>
    !alone && other !== page && (other.row.isTabBar || (!row.isTabBar && other.position < position))
  const closed = open.filter(other => other !== page && !stays(other))
  open.splice(0, open.length, ...open.filter(stays), page)
  page.position = position

  if (before && before !== page) void runHooks(before, 'hide')
  for (const other of closed) void runHooks(other, 'close')
  if (found && found !== before) void runHooks(page, 'show')
}
