import { personal } from '@/shell/store/personal'

/** The word that shops nearby are searched by, handed from a search page to the list. */
export const searchKey = personal(() => '')
