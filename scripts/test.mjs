import { spawnSync } from 'node:child_process'
import { chromium } from './chromium.mjs'

// The whole test run: rules first, then journeys through the production build.
// The build has a folder of its own, so that an app that is running goes on undisturbed.
// `npm test -- NAME` runs only the journeys whose file or title matches.
const only = process.argv.slice(2)
const env = { ...process.env, CHROMIUM_PATH: chromium(), TZ: 'Asia/Shanghai' }
const run = (...command) => {
  const { status } = spawnSync('npx', command, { stdio: 'inherit', env })
  if (status) process.exit(status)
}
if (!only.length) run('vitest', 'run')
run('vite', 'build', '--outDir', 'dist-test', '--logLevel', 'warn', '--bypass-lock')
run('playwright', 'test', ...only)
