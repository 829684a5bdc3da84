import { shallowReactive, shallowRef } from 'vue'
import { topPage, type OpenPage } from './navigation'

export interface Choice {
  title?: string
  content: string
  /** The buttons, from the left. The last one stands out. */
  choices: string[]
}

interface OpenDialog extends Choice {
  key: number
  /** The page that asked. */
  page?: OpenPage
  answer: (place?: number) => void
}

const dialogs = shallowReactive<OpenDialog[]>([])
let asked = 0

/** The dialog on the screen: of the page on top, in their turn. Those of pages under it wait for its return. */
export function currentDialog() {
  return dialogs.find(dialog => !dialog.page || dialog.page === topPage.value)
}

/**
 * Lets the user choose. Resolves with the place of the button, and with nothing when he went back, or when the page
 * that asked was closed.
 */
export function chooseDialog(options: Choice): Promise<number | undefined> {
  return new Promise(resolve => {
    const page = topPage.value
    const decline = () => dialog.answer()
    const dialog: OpenDialog = {
      ...options,
      key: ++asked,
      page,
      answer(place) {
        page?.hooks.close.delete(decline)
        dialogs.splice(dialogs.indexOf(dialog), 1)
        resolve(place)
      },
    }
    page?.hooks.close.add(decline)
    dialogs.push(dialog)
    endNotice()
  })
}

export interface DialogOptions extends Omit<Choice, 'choices'> {
  confirmText?: string
  /** A no, as the way back is one. What is more than that is a choice. */
  cancelText?: string
  showCancel?: boolean
}

/** Asks the user. Resolves true for the confirm button only. */
export async function confirmDialog(options: DialogOptions): Promise<boolean> {
  const { confirmText = '确定', cancelText = '取消', showCancel = true } = options
  const choices = showCancel ? [cancelText, confirmText] : [confirmText]
  return (await chooseDialog({ ...options, choices })) === choices.length - 1
}

/** Tells the user something that wants a confirmation. */
export const alertDialog = (content: string, title?: string) => confirmDialog({ content, title, showCancel: false })

export interface Notice {
  text: string
  icon?: 'success' | 'fail'
}

export const currentNotice = shallowRef<Notice>()
let noticeTimer: ReturnType<typeof setTimeout>
let toldAt = 0

/** A short notice that goes by itself, once it could be read. An empty text shows nothing. */
export function notice(text: string | undefined | null, icon?: Notice['icon'], ms = 2000) {
  if (!text) return
  clearTimeout(noticeTimer)
  currentNotice.value = { text, icon }
  toldAt = Date.now()
  noticeTimer = setTimeout(() => (currentNotice.value = undefined), ms)
}

const FRESH = 300
/** Another page, a dialog or a pop-up has come. Only what was told just now may speak of that. */
export function endNotice() {
  if (Date.now() - toldAt > FRESH) currentNotice.value = undefined
}

interface Loading {
  text: string
  page?: OpenPage
}
const loadings = shallowReactive(new Set<Loading>())

/** What the page on top waits for. The notice keeps touches from the page, and doesn't follow who leaves it. */
export const currentLoading = () => [...loadings].reverse().find(({ page }) => page === topPage.value)?.text

/** Shows a loading notice while something runs, or only when that takes longer than some milliseconds. */
export async function during<Answer>(text: string, work: () => Promise<Answer>, longerThan = 0): Promise<Answer> {
  const loading = { text, page: topPage.value }
  const show = () => void loadings.add(loading)
  const timer = longerThan ? setTimeout(show, longerThan) : show()
  try {
    return await work()
  } finally {
    if (timer) clearTimeout(timer)
    loadings.delete(loading)
  }
}
