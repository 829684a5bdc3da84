import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/**
 * A production build in a folder of its own, and a free port for it, so that an app that is running, or another run
 * beside this one, goes on undisturbed.
 */
export async function ownBuild() {
  const folder = mkdtempSync(join(tmpdir(), 'shuobei-'))
  const app = join(folder, 'app')
  const build = ['vite', 'build', '--outDir', app, '--emptyOutDir', '--logLevel', 'warn', '--bypass-lock']
  const { status } = spawnSync('npx', build, { stdio: 'inherit' })
  const remove = () => rmSync(folder, { recursive: true })
  if (status) {
    remove()
    process.exit(status)
  }
  return { folder, app, port: await freePort(), remove }
}

const freePort = () =>
  new Promise(resolve => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address()
      server.close(() => resolve(port))
    })
  })
