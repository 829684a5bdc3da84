import { defineConfig } from '@playwright/test'
import { chromium } from './scripts/chromium.mjs'

/** `npm test` builds the app into the folder and names a free port. */
const { PORT = '4174', FOLDER = 'test-results' } = process.env
const address = `http://127.0.0.1:${PORT}`

/** Journeys through the production build, side by side; each signs in with a phone number of its own. */
export default defineConfig({
  testDir: 'e2e',
  outputDir: `${FOLDER}/journeys`,
  fullyParallel: true,
  workers: '75%',
  timeout: 60000,
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 10000 },
  reporter: [['list']],
  // those that wait for the world outside, such as a shop that packs, begin first
  projects: [
    { name: 'long', grep: /@long/ },
    { name: 'short', grepInvert: /@long/ },
  ],
  use: {
    baseURL: address,
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    permissions: ['clipboard-read', 'clipboard-write'],
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: chromium() },
  },
  webServer: {
    command: `npx vite preview --outDir ${FOLDER}/app --host 127.0.0.1 --port ${PORT} --strictPort --bypass-lock`,
    url: address,
  },
})
