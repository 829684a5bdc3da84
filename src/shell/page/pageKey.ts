import type { InjectionKey } from 'vue'
import type { OpenPage } from './navigation'

/** By this every component finds the page it stands on. */
export const pageKey: InjectionKey<{ page: OpenPage; scroller: () => HTMLElement | undefined }> = Symbol('page')
