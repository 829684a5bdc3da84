import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

export type Platform = 'android' | 'ios'

/** Where the plugins of Capacitor itself are, and how a source names a plugin and its methods. */
const sides = {
  android: {
    core: '@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin',
    bridge: '@capacitor/android/capacitor/src/main/assets/native-bridge.js',
    plugin: /@CapacitorPlugin(?:\(\s*name = "(\w+)")?[^]*?\bclass (\w+)/,
    method: /@PluginMethod(?:\(.*\))?\s+(?:@\w+(?:\(.*\))?\s+)*(?:\w+ )*?(?:void|fun) (\w+)/g,
  },
  ios: {
    core: '@capacitor/ios/Capacitor/Capacitor/Plugins',
    bridge: '@capacitor/ios/Capacitor/Capacitor/assets/native-bridge.js',
    plugin: /\bjsName = "(\w+)"/,
    method: /(?:CAPPluginMethod|\.init)\((?:name: "|(?:selector: )?#selector\()(\w+)/g,
  },
}

export interface Plugin {
  name: string
  methods: string[]
  source: string
}

const modules = 'node_modules'
const read = (...path: string[]) => readFileSync(join(modules, ...path), 'utf8')

/** What stands between the app and its plugins on a phone. */
export const bridge = (platform: Platform) => read(sides[platform].bridge)

/** The plugins that the packaged app has, read from their native sources. */
export function pluginsOf(platform: Platform): Plugin[] {
  const { core, plugin, method } = sides[platform]
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'))
  const folders = Object.keys(dependencies).flatMap(name => {
    const native = JSON.parse(read(name, 'package.json')).capacitor?.[platform]
    return native ? join(name, native.src ?? platform) : []
  })
  return [core, ...folders].flatMap(folder => {
    const paths = readdirSync(join(modules, folder), { recursive: true, encoding: 'utf8' })
    const texts = paths
      .filter(path => /^(?!.*tests?\/).*\.(java|kt|swift)$/i.test(path))
      .map(path => read(folder, path))
    return texts.flatMap(text => {
      const [found, name, className] = plugin.exec(text) ?? []
      const methods = [...text.matchAll(method)].map(([, name]) => name)
      return found ? { name: name ?? className, methods, source: texts.join('\n') } : []
    })
  })
}

const types: Record<string, string> = {
  String: 'string',
  Int: 'number',
  Number: 'number',
  Float: 'number',
  Double: 'number',
  Bool: 'boolean',
  Boolean: 'boolean',
  Object: 'object',
  Array: 'object',
}

/** The names of those options that are to the plugin as if they weren't there: it reads them as another type. */
export const unread = ({ source }: Plugin, options: object) =>
  Object.entries(options).flatMap(([name, value]) => {
    const wanted = [...source.matchAll(new RegExp(`\\bcall\\??\\.get([A-Z][a-z]+)\\w*\\(\\s*"${name}"`, 'g'))]
    return value == null || !wanted.length || wanted.some(([, type]) => typeof value === types[type]) ? [] : name
  })
