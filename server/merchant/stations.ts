import { accounts, perUser } from '../core/accounts.ts'
import { refuse, signedIn, type Controller } from '../core/call.ts'
import { addAdminGroup, passLater } from '../core/admin.ts'

/** A user's application for a service station of the rental side. */
const stationOf = perUser(() => ({
  /** -1 none, 0 in review, 1 passed, 2 failed. */
  CertificationState: -1,
  stationName: '',
  userName: '',
  userCompleteAddress: '',
}))

const wanted = {
  userName: '请输入正确的姓名！',
  userPhone: '请输入正确的手机号码！',
  stationName: '请输入正确的站点！',
  userProvince: '请选择所在地区！',
  userCity: '请选择所在地区！',
  userCompleteAddress: '请选择您的详细地址！',
}

export const stations: Controller = {
  'StationCertification/If5sStationCertification': signedIn(({ user }) => {
    const { CertificationState } = stationOf(user)
    return { CertificationState }
  }),
  'StationCertification/Add5sStationCertification': signedIn(call => {
    const own = stationOf(call.user)
    if (own.CertificationState === 0) refuse('您的申请正在审核中，请勿重复提交')
    if (own.CertificationState === 1) refuse('您的站点已通过认证')
    for (const [field, fault] of Object.entries(wanted)) if (!call.text(field)) refuse(fault)
    const [stationName, userName] = [call.text('stationName'), call.text('userName')]
    const userCompleteAddress = call.text('userCompleteAddress')
    Object.assign(own, { CertificationState: 0, stationName, userName, userCompleteAddress })
    passLater(
      () => own.CertificationState === 0,
      () => (own.CertificationState = 1),
    )
  }),
}

addAdminGroup('5S站认证', () =>
  accounts
    .filter(account => stationOf(account).CertificationState === 0)
    .map(account => {
      const own = stationOf(account)
      const judge = (CertificationState: 1 | 2) => () => void Object.assign(own, { CertificationState })
      return {
        id: String(account.UserId),
        text: `${own.stationName} · ${own.userName} · ${own.userCompleteAddress}`,
        acts: { 通过: judge(1), 不通过: judge(2) },
      }
    }),
)
