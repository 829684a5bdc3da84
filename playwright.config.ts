import { defineConfig } from '@playwright/test'
import { chromium } from './scripts/chromium.mjs'

const port = Number(process.env.PORT || 4174)

/** Journeys through the production build, side by side; each signs in with a phone number of its own. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: '75%',
  timeout: 60000,
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 10000 },
  reporter: [['list']],
  use: {
    baseURL: `http://localhost:${port}`,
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
    command: `npx vite preview --outDir dist-test --port ${port} --strictPort --bypass-lock`,
    url: `http://localhost:${port}`,
    reuseExistingServer: !process.env.CI,
  },
})
