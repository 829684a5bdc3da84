import { copyText, isPhone } from './runtime'
import { PhoneError, standIn } from './standIn'
import { wechat } from './wechat'

export interface SharedPage {
  link: string
  title: string
  summary?: string
  picture?: string
}

export type ShareTarget = 'chat' | 'moments' | 'qq' | 'copy' | 'system'

/** Shares a web page. Resolves when it was shared, rejects when the person or the other app said no. */
export async function share(page: SharedPage, target: ShareTarget) {
  if (target === 'copy') return copyText(page.link)
  if (target === 'system' || target === 'qq') {
    if (!isPhone && !navigator.share) return inBrowser(page, target === 'qq' ? 'QQ' : '系统分享')
    const { Share } = await import('@capacitor/share')
    await Share.share({ title: page.title, text: page.summary, url: page.link })
    return
  }
  if (!isPhone) return inBrowser(page, target === 'chat' ? '微信好友' : '微信朋友圈')
  await (
    await wechat()
  ).share({
    type: 'link',
    scene: target === 'chat' ? 0 : 1,
    title: page.title,
    description: page.summary,
    link: page.link,
    thumbUrl: page.picture,
  })
}

async function inBrowser(page: SharedPage, where: string) {
  const { value } = await standIn({
    title: `分享到${where}`,
    text: `${page.title}\n${page.link}`,
    options: [
      { text: '发送', value: 'send' },
      { text: '取消', value: 'cancel' },
    ],
  })
  if (value !== 'send') throw new PhoneError('cancelled')
}

/** Opens a WeChat mini program by its original id. */
export async function openMiniProgram(id: string, path = '') {
  if (isPhone) return void (await (await wechat()).openMiniProgram({ username: id, path }))
  await standIn({ title: '打开微信小程序', text: `${id} ${path}`, options: [{ text: '返回应用', value: 'back' }] })
}
