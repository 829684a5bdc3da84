import { defineStore } from 'pinia'

/** What pages hand to each other. Pages change a field only through its method. */
export const useAppStore = defineStore('app', {
  state: () => ({
    payUrl: '',
  }),
  actions: {
    /** The next user of this phone starts afresh. */
    forgetUser() {
      this.$reset()
    },
    setPay(address: string) {
      this.payUrl = address
    },
  },
})
