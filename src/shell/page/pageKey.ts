import type { InjectionKey } from 'vue'
import type { OpenPage } from './navigation'

/** Injection key of the page that a component belongs to. */
export const pageKey: InjectionKey<{ page: OpenPage; scroller: () => HTMLElement | undefined }> = Symbol('page')
