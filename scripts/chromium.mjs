import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium as playwright } from '@playwright/test'

// the shell has no windows, which take a third of the processor's time, whatever the others are started with
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function find() {
  const installed = names.map(name => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()).find(Boolean)
  return installed ?? [playwright.executablePath()].find(existsSync)
}

/**
 * The path of an installed Chromium. When there is none, it comes from the system's packages, or where those
 * have none, as on Ubuntu, from the test library's own download.
 * @returns {string}
 */
export function chromium() {
  const path = process.env.CHROMIUM_PATH || find()
  if (path) return path
  console.log('No Chromium found, installing one ...')
  const run = (command, args) =>
    execFileSync(command, args, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
  const apt = args => (process.getuid?.() === 0 ? run('apt-get', args) : run('sudo', ['apt-get', ...args]))
  const ways = [
    ...names.slice(0, 2).map(name => () => apt(['install', '-y', '--no-install-recommends', name])),
    () => run('npx', ['playwright', 'install', '--with-deps', 'chromium']),
  ]
  ways.some((install, index) => {
    try {
      if (!index) apt(['update'])
      install()
      return true
    } catch {
      return false
    }
  })
  const installed = find()
  if (!installed) throw new Error('Chromium could not be installed. Install it by hand or set CHROMIUM_PATH.')
  return installed
}
