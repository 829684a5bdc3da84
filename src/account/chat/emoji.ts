/** The emojis of the chat, in the two pages of the panel. A typed message holds the word in brackets. */
const pages = [
  '怒 难受 焦虑 吃惊 笑 困惑 糊涂 哭泣 失望 掩饰 头晕 汗 流口水 呆板 吻 品尝 尖叫 呕吐 偷笑 受伤 眼镜 热情 震惊 白眼',
  '气愤 闭嘴 哭笑不得 发烧 调皮 亲 闭上眼睛亲亲 亲亲 可怜 放心 睡觉 困倦 难过 微笑 笑脸 笑晕 色 恶魔 得意 流泪',
]

let file = 100
export const emojiList = pages.map(page => page.split(' ').map(word => ({ url: `${file++}.png`, alt: `[${word}]` })))
