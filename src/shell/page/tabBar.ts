import { ref } from 'vue'

/** The number on the messages tab, '' for none. */
export const chatBadge = ref('')

export function setChatBadge(unread = 0) {
  chatBadge.value = unread > 99 ? '99+' : unread > 0 ? String(unread) : ''
}

/** Pages that cover the whole screen, such as the video tab, may hide the bar while they are shown. */
export const tabBarHidden = ref(false)
export const tabBarDark = ref(false)
