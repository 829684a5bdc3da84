import { exitApp } from '@/platform/runtime'
import { notice } from '../page/dialogs'

/** Ends the app on the person's wish. Where no app may do that itself, he is told what to do. */
export const leaveApp = () => exitApp() || notice('请直接关闭应用')
