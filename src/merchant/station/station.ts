import { isMobile } from '@/shell/text/checks'

/** At least two adjacent letters. The second may be a digit. */
const name = /[A-Za-z\u4e00-\u9fa5][\dA-Za-z\u4e00-\u9fa5]/

interface Application {
  userName: string
  userPhone: string
  stationName: string
  region: string
  userCompleteAddress: string
}

/** The error message for an application, or ''. */
export function faultInStation({ userName, userPhone, stationName, region, userCompleteAddress }: Application) {
  if (!userName) return '姓名不能为空！'
  if (!name.test(userName)) return '请输入正确的姓名！'
  if (!userPhone) return '手机号码不能为空！'
  if (!isMobile(userPhone)) return '请输入正确的手机号码！'
  if (!stationName) return '站点不能为空！'
  if (!name.test(stationName)) return '请输入正确的站点！'
  if (!region) return '请选择所在地区！'
  return userCompleteAddress ? '' : '请选择您的详细地址！'
}
