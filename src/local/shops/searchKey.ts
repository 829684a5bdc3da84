import { ref } from 'vue'

/** The word that shops nearby are searched by, handed from a search page to the list. It lives in memory only. */
export const searchKey = ref('')
