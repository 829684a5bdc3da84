import { shallowReactive, shallowRef } from 'vue'
import { type OpenPage, topPage } from './navigation'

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

/** The dialog to show: the first one of the page on top. Dialogs of covered pages wait until those are on top again. */
export function currentDialog() {
  return dialogs.find(dialog => !dialog.page || dialog.page === topPage.value)
}

/**
 * Shows a dialog. Resolves with the index of the chosen button, or undefined when the user went back or the page was
 * closed.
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
  /** Only for declining, since going back has the same result. Use `chooseDialog` for two real options. */
  cancelText?: string
  showCancel?: boolean
}

/** Resolves true for the confirm button only. */
export async function confirmDialog(options: DialogOptions): Promise<boolean> {
  const { confirmText = '确定', cancelText = '取消', showCancel = true } = options
  const choices = showCancel ? [cancelText, confirmText] : [confirmText]
  return (await chooseDialog({ ...options, choices })) === choices.length - 1
}

/** Shows a message that has to be confirmed. */
export const alertDialog = (content: string, title?: string) => confirmDialog({ content, title, showCancel: false })

interface Notice {
  text: string
  icon?: 'success' | 'fail'
}

export const currentNotice = shallowRef<Notice>()
let noticeTimer: ReturnType<typeof setTimeout>
let toldAt = 0

/** Shows a short notice (toast). An empty text shows nothing. */
export function notice(text: string | undefined | null, icon?: Notice['icon'], ms = 2000) {
  if (!text) return
  clearTimeout(noticeTimer)
  currentNotice.value = { text, icon }
  toldAt = Date.now()
  noticeTimer = setTimeout(() => (currentNotice.value = undefined), ms)
}

/** How long it takes to read a notice. */
const READING = 900
/** Hides the notice when another page, a dialog or a sheet opens, once it could be read. Until then it stays beside that. */
export function endNotice() {
  if (Date.now() - toldAt > READING) currentNotice.value = undefined
}

interface Loading {
  text: string
  page?: OpenPage
}
const loadings = shallowReactive(new Set<Loading>())

/** The loading text of the page on top, whose content can't be touched meanwhile; '' where only that is wanted. */
export const currentLoading = () => [...loadings].reverse().find(({ page }) => page === topPage.value)?.text

/** Shows a loading overlay while `work` runs, or only once that takes longer than `longerThan` milliseconds. */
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
