import { describe, expect, test, vi } from 'vitest'
import { goodsPayload, picturePayload, readPayload, summaryOf, textPayload, videoPayload } from './payload'

vi.mock('@/platform/origin', () => ({ origin: 'https://app.example' }))

const text = (words: string) => ({ kind: 'text', text: words })

describe('what is typed arrives as it was typed', () => {
  test.each([
    ['1 < 2 & 3 > 2', [text('1 < 2 & 3 > 2')]],
    ['&lt;b&gt;', [text('&lt;b&gt;')]],
    ['好[笑]的', [text('好'), { kind: 'emoji', src: '/shopPage/static/emoji/104.png', alt: '[笑]' }, text('的')]],
    ['[没有] [[笑', [text('[没有] [[笑')]],
    ['周日见，滚', [text('周*见，*')]],
    [`<img src=x onerror="alert(1)">`, [text(`<img src=x onerror="alert(1)">`)]],
  ])('%s', (typed, shown) => expect(readPayload(textPayload(typed))).toEqual(shown))
})

test('a picture, a video and a product card are read back', () => {
  const address = 'https://app.example/files/a.jpg'
  expect(readPayload(picturePayload(address))).toEqual([{ kind: 'picture', src: address }])
  const [video] = readPayload(videoPayload('https://app.example/files/a.mp4'))
  expect(video).toMatchObject({ kind: 'video', src: 'https://app.example/files/a.mp4' })
  const goods = {
    ProductId: 'p1',
    ProductName: `耳机 <3 "大'促"`,
    ProductDescribe: '【旗舰】',
    ProductImageList: [{ ImagePath: address }],
    ActiveProductType: 2,
    MemberPrice: 268.5,
    Price: 399,
  }
  expect(readPayload(goodsPayload(goods))).toEqual([
    {
      kind: 'goods',
      id: 'p1',
      picture: address,
      name: `【旗舰】耳机 <3 "大'促"`,
      price: '268.5',
      label: '会员惊爆价',
      was: '399',
    },
  ])
  expect([picturePayload(address), goodsPayload(goods), videoPayload(address), '你好 &lt;3'].map(summaryOf)).toEqual([
    '[图片]',
    '[图片]',
    '[视频]',
    '你好 <3',
  ])
})

test.each([
  [`<script>alert(1)</script>`, `<script>alert(1)</script>`],
  [`<a href='https://evil.example'>press</a>`, `<a href='https://evil.example'>press</a>`],
  [`看<img src='javascript:alert(1)' style='max-width:230px'>`, '看[图片]'],
  // its server would learn who reads, and when
  [`<img src='https://evil.example/1.gif' style='max-width:230px'>`, '[图片]'],
  [`<img style="width:24px" src="https://evil.example/shopPage/static/emoji/999.png">`, '[图片]'],
  [`<img alt="" src="https://evil.example/1.gif">`, '[图片]'],
  // browsers take both for the way to another server
  [`<img src='//evil.example/1.gif'>`, '[图片]'],
  [`<img src='/\\evil.example/1.gif'>`, '[图片]'],
  [`<video poster='x' src='data:text/html,a' controls></video>`, '[视频]'],
])('of whatever else a peer sends only words are shown: %s', (payload, words) => {
  const parts = readPayload(payload)
  expect(parts.every(part => part.kind === 'text')).toBe(true)
  expect(parts.map(part => part.kind === 'text' && part.text).join('')).toBe(words)
})
