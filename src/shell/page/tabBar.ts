import { ref } from 'vue'

/** The number on the messages tab, '' for none. */
export const chatBadge = ref('')

export function setChatBadge(unread = 0) {
  chatBadge.value = unread > 99 ? '99+' : unread > 0 ? String(unread) : ''
}
