import { spawn } from 'node:child_process'
import { mkdtempSync, renameSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { loadEnv } from 'vite'

/** A packaged app reaches its servers by addresses of their own. Journeys lead them to the local services. */
const server = 'https://phone.test'
export const phoneSettings = {
  VITE_BASE_URL: server,
  VITE_BASE_DNS: server,
  VITE_BASEIMG_URL: `${server}/files`,
  VITE_SOCKET_URL: 'wss://phone.test/ws',
  VITE_BASE_UP: `${server}/download`,
  VITE_IP_ECHO_URL: server,
  VITE_TRIP_URL: `${server}/trip-api`,
  VITE_TRIP_MEMBER_URL: `${server}/trip-api`,
  VITE_TRIP_STATIC_URL: `${server}/trip-static`,
  VITE_CABINET_URL: `${server}/trip-api`,
  VITE_MAP_URL: `${server}/map`,
  VITE_MAP_TILES: `${server}/map/tiles/{z}/{x}/{y}.svg`,
  VITE_WECHAT_APP_ID: 'wx0123456789abcdef',
  VITE_WECHAT_UNIVERSAL_LINK: `${server}/wechat/`,
  VITE_PUSH: '1',
}

/**
 * A production build in a folder of its own, and a free port for it, so that an app that is running, or another run
 * beside this one, goes on undisturbed. With `hasPhone` the build for phones is in its folder "phone".
 */
export async function ownBuild(hasPhone = false) {
  const folder = mkdtempSync(join(tmpdir(), 'shuobei-'))
  const remove = () => rmSync(folder, { recursive: true })
  const build = (name, mode, settings) =>
    new Promise(resolve => {
      const place = ['--outDir', join(folder, name), '--emptyOutDir', '--mode', mode]
      // no real server hears of a test
      const unset = Object.fromEntries(Object.keys(loadEnv(mode, '.')).map(setting => [setting, '']))
      const options = { stdio: 'inherit', env: { ...process.env, ...unset, ...settings } }
      spawn('npx', ['vite', 'build', ...place, '--logLevel', 'warn', '--bypass-lock'], options).on('exit', resolve)
    })
  const builds = [build('app', 'production')]
  if (hasPhone) builds.push(build('phone', 'phone', phoneSettings))
  const status = (await Promise.all(builds)).find(Boolean)
  if (status) {
    remove()
    process.exit(status)
  }
  const app = join(folder, 'app')
  if (hasPhone) renameSync(join(folder, 'phone'), join(app, 'phone'))
  return { folder, app, port: await freePort(), remove }
}

const freePort = () =>
  new Promise(resolve => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address()
      server.close(() => resolve(port))
    })
  })
