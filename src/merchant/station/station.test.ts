import { expect, it } from 'vitest'
import { faultInStation } from './station'

const good = {
  userName: '王小满',
  userPhone: '19900000000',
  stationName: '莲花山服务站',
  region: '广东省 深圳市 福田区',
  userCompleteAddress: '莲花路1号',
}
it.each([
  [{}, ''],
  [{ userName: '王' }, '请输入正确的姓名！'],
  [{ userName: '1a' }, '请输入正确的姓名！'],
  [{ userName: 'a1' }, ''],
  [{ userPhone: '1390000000' }, '请输入正确的手机号码！'],
  [{ stationName: '', region: '' }, '站点不能为空！'],
  [{ region: '', userCompleteAddress: '' }, '请选择所在地区！'],
  [{ userCompleteAddress: '' }, '请选择您的详细地址！'],
])('an application with %o: %s', (change, fault) => expect(faultInStation({ ...good, ...change })).toBe(fault))
