import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from './chromium.mjs'

// The whole test run: rules first, then journeys through the production build.
// Each run has a port and a folder of its own, so that an app that is running, or another run, goes on undisturbed.
// `npm test -- NAME` runs only the journeys whose file or title has that name; options go to Playwright.
const words = process.argv.slice(2)
const names = words.filter(word => !word.startsWith('-'))
const options = words.filter(word => word.startsWith('-'))
if (names.length) options.push('--grep', names.join('|'))

const folder = mkdtempSync(join(tmpdir(), 'journeys-'))
const env = { ...process.env, CHROMIUM_PATH: chromium(), TZ: 'Asia/Shanghai', PORT: await freePort(), FOLDER: folder }
const run = (...command) => {
  const { status } = spawnSync('npx', command, { stdio: 'inherit', env })
  if (!status) return
  console.log(`What the run left: ${folder}`)
  process.exit(status)
}
if (!words.length) run('vitest', 'run')
run('vite', 'build', '--outDir', join(folder, 'app'), '--emptyOutDir', '--logLevel', 'warn', '--bypass-lock')
run('playwright', 'test', ...options)
rmSync(folder, { recursive: true })

function freePort() {
  return new Promise(resolve => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address()
      server.close(() => resolve(String(port)))
    })
  })
}
