/// <reference types="vite/client" />

declare const __APP_VERSION__: string
declare const __APP_VERSION_CODE__: number

interface ViteTypeOptions {
  strictImportMetaEnv: unknown
}
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
interface ImportMetaEnv extends Partial<Record<import('../scripts/settings').SettingName, string>> {}
