import { execFileSync, spawnSync } from 'node:child_process'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const find = () => names.map(name => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()).find(Boolean)

/**
 * The path of an installed Chromium; on Debian and Ubuntu one is installed when there is none.
 * @returns {string}
 */
export function chromium() {
  const path = process.env.CHROMIUM_PATH || find()
  if (path) return path
  console.log('No Chromium found, installing one ...')
  const apt = args => {
    const [command, ...rest] = process.getuid?.() === 0 ? ['apt-get', ...args] : ['sudo', 'apt-get', ...args]
    execFileSync(command, rest, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
  }
  apt(['update'])
  apt(['install', '-y', '--no-install-recommends', 'chromium'])
  const installed = find()
  if (!installed) throw new Error('Chromium could not be installed. Install it by hand or set CHROMIUM_PATH.')
  return installed
}
