import { createRequire } from 'node:module'

interface IconSet {
  icons: Record<string, { body: string }>
}
let set: IconSet | undefined
const grounds = ['#ffe9e3', '#e8f1ff', '#fff3d9', '#e6f7ee', '#f3ebff', '#ffe8f1']

/** The drawing of a thing, 32 units wide and high. */
export function thing(name: string) {
  set ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji-flat/icons.json') as IconSet
  return (set.icons[name] ?? set.icons.package).body
}

/** A picture of a thing on a soft ground, so that sample goods look like goods without any photo. */
export function picture(name: string) {
  const ground = grounds[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % grounds.length]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-9 -9 50 50" width="400" height="400">
<radialGradient id="ground" cy=".35" r=".8"><stop stop-color="#fff"/><stop offset="1" stop-color="${ground}"/></radialGradient>
<path fill="url(#ground)" d="M-9-9h50v50h-50z"/>${thing(name)}</svg>`
}
