import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { phoneSettings } from './ownBuild.mjs'

const plugin = 'node_modules/@capgo/capacitor-wechat/android/src/main/java'

test('the native projects take what the app needs, and take it once', () => {
  const folder = mkdtempSync(join(tmpdir(), 'shuobei-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // as `npx cap add` generates them
  for (const [name, template] of Object.entries({ android: 'android-template', ios: 'ios-spm-template' })) {
    mkdirSync(join(folder, name))
    execFileSync('tar', ['xzf', `node_modules/@capacitor/cli/assets/${template}.tar.gz`, '-C', join(folder, name)])
  }
  const fit = () => {
    const script = join(import.meta.dirname, 'native.mjs')
    execFileSync('node', [script], { cwd: folder, env: { ...process.env, ...phoneSettings }, stdio: 'pipe' })
    const paths = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    return Object.fromEntries(
      paths
        .filter(path => /\.(xml|gradle|java|plist|entitlements|xcprivacy|swift|pbxproj)$/.test(path))
        .map(path => [path, readFileSync(join(folder, path), 'utf8')]),
    )
  }
  const files = fit()
  expect(files['ios/App/App/App.entitlements']).toContain('<string>applinks:phone.test</string>')
  const listed = 'PrivacyInfo.xcprivacy in Resources */,\n'
  expect(files['ios/App/App.xcodeproj/project.pbxproj']).toContain(listed)
  const manifest = files['android/app/src/main/AndroidManifest.xml']
  for (const [, name] of manifest.matchAll(/"@xml\/(\w+)"/g))
    expect(files).toHaveProperty([`android/app/src/main/res/xml/${name}.xml`])
  const [, activity] = /android:targetActivity="(.*)"/.exec(manifest)!
  expect(existsSync(join(plugin, `${activity.replaceAll('.', '/')}.java`))).toBe(true)
  expect(fit()).toEqual(files)
})
