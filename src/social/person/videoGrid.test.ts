import { expect, test, vi } from 'vitest'
import { ShortVideo } from '../video/shortVideo'
import { type Kind, noteOn, places } from './videoGrid'

vi.mock('@/shell/api/call', () => ({}))
vi.mock('@/shell/api/once', () => ({}))

const whole = (video: object) => ShortVideo({ PraiseNumber: 7, ...video })!
const down = { AuditStatus: 4, AuditRemark: '配乐', ShopState: '1', Instructions: '配乐未获授权' }

test.each<[string, object, keyof typeof places, Kind, string | undefined]>([
  ['its likes', { AuditStatus: 1 }, 'person', 1, '7'],
  ['likes of one that he likes', { AuditStatus: 1 }, 'person', 2, '7'],
  ['nothing on what the person likes', { AuditStatus: 1 }, 'mine', 2, undefined],
  ['that it waits for its review', { AuditStatus: 0 }, 'person', 1, '视频审核中...'],
  ['nothing of that to those who like it', { AuditStatus: 0 }, 'person', 2, undefined],
  ['why it was refused', { AuditStatus: 2, AuditRemark: '看不清' }, 'mine', 1, '审核失败 原因：看不清'],
  ['that nobody knows why', { AuditStatus: 2, AuditRemark: '' }, 'person', 1, '审核失败 原因：未备注~'],
  ['that it was taken down', down, 'person', 2, '视频已下架 原因：配乐未获授权'],
  ['that it was taken down, not its likes', { AuditStatus: 1, ShopState: 1 }, 'person', 1, '视频已下架 原因：未备注~'],
  ['nothing of that on the page for the own videos', down, 'mine', 1, undefined],
])('a video tells %s', (_, video, place, kind, told) => {
  const note = noteOn(whole(video), kind, places[place])
  expect(note && [note.text, note.reason].filter(Boolean).join(' ')).toBe(told)
})
