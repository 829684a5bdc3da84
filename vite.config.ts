import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import unocss from 'unocss/vite'
import icons from 'unplugin-icons/vite'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import project from './package.json' with { type: 'json' }
import { firstScreen } from './scripts/firstScreen.ts'
import { checkedSettings } from './scripts/settings.ts'
import { localServices } from './server/plugin.ts'

// Servers send dates as China local time without a zone; the local services and the tests live there too.
process.env.TZ = 'Asia/Shanghai'

const [major, minor, patch] = project.version.split('.').map(Number)

/** `<i-down-line />` is the icon "down-line", whose tag comes here as IDownLine. */
function iconOfTag(tag: string) {
  const [, name] = /^I([A-Z].*(?:Line|Fill))$/.exec(tag) ?? []
  return name && `~icons/mingcute/${name.replace(/\B(?=[A-Z])|(?<=[a-z])(?=\d)/g, '-').toLowerCase()}`
}

export default defineConfig(({ mode }) => ({
  // the build runs in any folder of a server
  base: './',
  plugins: [
    checkedSettings(),
    vue({ template: { transformAssetUrls: false }, features: { optionsAPI: false } }),
    unocss(),
    components({ dirs: [], resolvers: [VantResolver(), iconOfTag], dts: false }),
    icons({ scale: 1 }),
    localServices(),
    firstScreen(),
    // the controls bring their icons with them, and would ask another site for them all the same
    {
      name: 'own-icons',
      enforce: 'pre',
      transform: (code, id) =>
        id.endsWith('vant/es/icon/index.css') ? code.replace(/,url\(\/\/[^)]+\) ?format\("woff"\)/, '') : undefined,
    },
    // the development server tells of changes over a plain line
    { name: 'plain-lines', apply: 'serve', transformIndexHtml: html => html.replace(' wss:', ' wss: ws:') },
  ],
  define: {
    __APP_VERSION__: JSON.stringify(project.version),
    // app stores and updates ask for a number that grows with each version: 0.0.40 is 1040, 0.1.0 is 1100
    __APP_VERSION_CODE__: 1000 + 10000 * major + 100 * minor + patch,
  },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    // the two hold different settings
    outDir: mode === 'phone' ? 'dist-phone' : 'dist',
    target: ['chrome87', 'safari14.1'],
    chunkSizeWarningLimit: 800,
    rolldownOptions: {
      // some pages are part of the first script on purpose
      checks: { ineffectiveDynamicImport: false, pluginTimings: false },
      // who takes one thing from the index of an area doesn't load the others
      treeshake: { moduleSideEffects: id => !/\/src\/(shell\/)?\w+\/index\.ts$/.test(id) },
    },
  },
  server: { port: 5173 },
  preview: { port: 4173 },
  // a busy machine takes its time
  test: { include: ['{src,server,scripts}/**/*.test.ts'], environment: 'node', testTimeout: 60_000 },
}))
