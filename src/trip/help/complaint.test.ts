import { expect, test, vi } from 'vitest'
import type { PickedFile } from '@/platform/media'
import { missingIn, sendComplaint } from './complaint'

const postFile = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ postFile }))
vi.mock('@/platform/runtime', () => ({ isOffline: async () => false, inFront: async () => {} }))
vi.mock('@/platform/storage', () => ({ storage: { get: () => '', set() {} } }))
vi.mock('@/shell/api/request', () => ({}))
vi.mock('@/shell/page/dialogs', () => ({ alertDialog: vi.fn() }))
vi.mock('@/shell/page/navigation', () => ({ topPage: {} }))
vi.mock('@/shell/rental/tripCall', () => ({}))
vi.mock('@/shell/settings', () => ({ TRIP_OLDER_URL: '' }))

const whole = { index: 4, phone: '16912345678', describe: '电池没电', name: '小明' }
const photo = {} as PickedFile
test.each([
  // an empty form reports the phone number first
  [{ phone: '', describe: '', name: '' }, undefined, '手机号输入有误'],
  [{ phone: '12912345678' }, photo, '手机号输入有误'],
  [{ describe: ' ', name: '' }, undefined, '请对您遇到的问题进行描述'],
  [{ name: '' }, undefined, '请选择一张能说明问题的照片上传'],
  [{ name: '' }, photo, '请留下您的联系名称'],
  [{}, photo, ''],
])('a complaint with %j is answered with "%s"', (fields, picture, fault) =>
  expect(missingIn({ ...whole, ...fields }, picture)).toBe(fault),
)

test.each([
  ['{"success":true,"msg":null}', ''],
  ['{"success":false,"msg":"请填写完整"}', '请填写完整'],
  ['<h1>502</h1>', 'in doubt'],
])('an answer of %s tells the rider "%s"', async (text, refused) => {
  postFile.mockResolvedValue({ status: 200, text })
  const reason = await sendComplaint(whole, photo).catch((error: Error) => error.message)
  expect(reason ?? '').toBe(refused)
  const fields = { typeId: '5', contactWay: '16912345678', describe: '电池没电', userName: '小明' }
  expect(postFile).toHaveBeenLastCalledWith('/PopConsult/addComplaint', 'file', photo, fields)
})
