import type { ChatGoods } from '@/shell/session/openChat'
import { $dnsurl, $imgurl, ownFile, pictureUrl } from '@/shell/settings'
import { emojiList } from './emoji'

/**
 * The text of a chat message: markup in a few fixed forms, which other versions of the app write and read too. Messages
 * are untrusted input: only these forms are rendered, anything else is shown as plain text.
 */

/** What the message shows, piece by piece. */
type Part =
  | { kind: 'text'; text: string }
  | { kind: 'emoji'; src: string; alt: string }
  | { kind: 'picture'; src: string }
  | { kind: 'video'; src: string; poster: string }
  | { kind: 'goods'; id: string; picture: string; name: string; price: string; label: string; was: string }

const EMOJI_PATH = 'shopPage/static/emoji/'
const emojis = emojiList.flat()
const emojiOf = new Map(emojis.map(emoji => [emoji.alt, emoji]))
const wordOf = new Map(emojis.map(emoji => [emoji.url, emoji.alt]))
/** The address of the app's own copy of an emoji. */
export const emojiAddress = (file: string) => ownFile(EMOJI_PATH + file)

/** Words that are replaced by asterisks. */
const masked = ['滚', '操', '傻逼', '你妈', '日']

const escape = (text: unknown) =>
  String(text ?? '')
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/'/g, '&#39;')
const signs: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', '#39': "'", nbsp: ' ' }
const unescape = (text: string) => text.replace(/&(lt|gt|amp|quot|#39|nbsp);/g, (_, name) => signs[name])

export function textPayload(typed: string) {
  const text = typed
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/\[[^[\]]+\]/g, word => {
      const emoji = emojiOf.get(word)
      return emoji ? `<img style="width:24px" src="${$dnsurl}/${EMOJI_PATH}${emoji.url}">` : word
    })
  return masked.reduce((clean, word) => clean.replaceAll(word, '*'.repeat(word.length)), text)
}

export const picturePayload = (address: string) => `<img src='${address}' style='max-width:230px' draggable='true'>`

export const videoPayload = (address: string) =>
  `<video poster='${address}?x-oss-process=video/snapshot,t_0,f_jpg,w_0,h_0,ar_auto' src='${address}' controls></video>`

const labels: Record<number, string> = { 1: '限时特价', 2: '会员惊爆价', 3: '特价' }

export function goodsPayload(goods: ChatGoods) {
  const picture = pictureUrl(goods.ProductImageList?.[0]?.ImagePath)
  const name = escape(goods.ProductDescribe) + escape(goods.ProductName)
  const label = labels[goods.ActiveProductType ?? 0] ?? '会员价'
  return (
    `<a href='${escape(goods.ProductId)}'><img src='${escape(picture)}' style='max-width:230px' draggable='true'>` +
    `<div style='color:#333;font-size:14px;font-weight: 600;'>${name}</div>` +
    `<div style='display:flex;align-items: center;flex-wrap: wrap;'><span style='color:#FF3232;'>` +
    `<span style='font-size:12px'>￥</span>` +
    `<span style='font-size:14px;font-weight: 600;'>${escape(goods.MemberPrice)}</span>` +
    `<span style='font-size:13px'>${label}</span></span><span style='color:#333;'>` +
    `<span style='font-size:12px'>￥</span>` +
    `<span style='font-size:14px;font-weight: 600;'>${escape(goods.Price)}</span>` +
    `<span style='font-size:13px'>原价</span></span></div></a>`
  )
}

/** Pictures and videos load from our own servers only: any other would learn who reads the message, and when. */
const isAddress = (text: string) => text.startsWith($imgurl) || /^\/(?![/\\\s])/.test(text)

const TAG = `<[^<>]*>`
const forms = new RegExp(
  [
    `<a href='([^']*)'><img src='([^']*)'${TAG.slice(1)}${TAG}([^<]*)</div>${TAG}${TAG}${TAG}￥</span>` +
      `${TAG}([^<]*)</span>${TAG}([^<]*)</span></span>${TAG}${TAG}￥</span>${TAG}([^<]*)</span>${TAG}原价</span></span></div></a>`,
    `<video poster='([^']*)' src='([^']*)' controls></video>`,
    `<img src='([^']*)'${TAG.slice(1)}`,
    `<img style="width:24px" src="[^"]*/${EMOJI_PATH}([\\w.]+)">`,
    // other pictures and videos are only named
    `<img${TAG.slice(1)}`,
    `<video${TAG.slice(1)}(?:</video>)?`,
  ].join('|'),
  'g',
)

function partOf(found: RegExpMatchArray, isMine: boolean): Part {
  const [, id, goodsPicture, name, price, label, was, poster, video, picture, emoji] = found.map(text =>
    text === undefined ? undefined : unescape(text),
  )
  if (id !== undefined && /^[\w-]+$/.test(id)) {
    // shops may keep their pictures elsewhere
    const shown = isMine || isAddress(goodsPicture!) ? goodsPicture! : ''
    return { kind: 'goods', id, picture: shown, name: name!, price: price!, label: label!, was: was! }
  }
  if (video && isAddress(video)) return { kind: 'video', src: video, poster: isAddress(poster!) ? poster! : '' }
  if (picture && isAddress(picture)) return { kind: 'picture', src: picture }
  if (emoji && wordOf.has(emoji)) return { kind: 'emoji', src: emojiAddress(emoji), alt: wordOf.get(emoji)! }
  return { kind: 'text', text: summaryOf(found[0]) }
}

export function readPayload(payload: string, isMine = false): Part[] {
  const parts: Part[] = []
  const addText = (markup: string) => {
    const text = unescape(markup.replace(/<br ?\/?>/g, '\n'))
    if (text) parts.push({ kind: 'text', text })
  }
  let end = 0
  for (const found of payload.matchAll(forms)) {
    addText(payload.slice(end, found.index))
    parts.push(partOf(found, isMine))
    end = found.index! + found[0].length
  }
  addText(payload.slice(end))
  return parts
}

/** The one line under a name in the list of chats. */
export function summaryOf(payload: string) {
  if (payload.includes('<img')) return '[图片]'
  if (payload.includes('<video')) return '[视频]'
  return unescape(payload.replace(/<br ?\/?>/g, ' '))
}
