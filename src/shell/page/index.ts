export { useAction, useSubmit } from './action'
export { chooseDialog, during, notice } from './dialogs'
export { usePage } from './page'
export { paths } from './paths'
