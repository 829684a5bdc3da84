import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium as playwright } from '@playwright/test'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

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
  try {
    apt(['update'])
    apt(['install', '-y', '--no-install-recommends', 'chromium'])
  } catch {
    run('npx', ['playwright', 'install', '--with-deps', 'chromium'])
  }
  const installed = find()
  if (!installed) throw new Error('Chromium could not be installed. Install it by hand or set CHROMIUM_PATH.')
  return installed
}
