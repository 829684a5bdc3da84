import { spawnSync } from 'node:child_process'
import { chromium } from './chromium.mjs'
import { ownBuild } from './ownBuild.mjs'

// The whole test run: rules first, then journeys through the production build.
// `npm test -- NAME` runs only the journeys whose file or title has that name; options go to Playwright.
const words = process.argv.slice(2)
const names = words.filter(word => !word.startsWith('-'))
const options = words.filter(word => word.startsWith('-'))
if (names.length) options.push('--grep', names.join('|'))

const env = { ...process.env, CHROMIUM_PATH: chromium(), TZ: 'Asia/Shanghai' }
const run = (...command) => spawnSync('npx', command, { stdio: 'inherit', env }).status
if (!words.length && run('vitest', 'run')) process.exit(1)

const { folder, port, remove } = await ownBuild(true)
Object.assign(env, { PORT: port, FOLDER: folder })
if (run('playwright', 'test', ...options)) {
  console.log(`Screenshots of what failed: ${folder}`)
  process.exit(1)
}
remove()
