/*
 * Takes applications for service stations and lets them be judged, either on the admin page or by
 * passing later on their own. The state for each user lives in `stationOf`: it goes from -1 to 0
 * on applying, then to 1 or 2, and 2 allows another try.
 */
import { accounts, perUser } from '../core/accounts.ts'
import { addAdminGroup, passLater } from '../core/admin.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { regionName } from './stores.ts'

/** A user's application for a service station of the rental side. */
const stationOf = perUser(() => ({
  /** -1 none, 0 in review, 1 passed, 2 failed. */
  CertificationState: -1,
  /** What the reviewer sees of it. */
  text: '',
}))

/**
 * Keyed by the fields of the request. They are checked in this order, and the first empty one
 * decides the message.
 */
const wanted = {
  userName: '请输入正确的姓名！',
  userPhone: '请输入正确的手机号码！',
  stationName: '请输入正确的站点！',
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
    const [province, city, area] = ['userProvince', 'userCity', 'userArea'].map(name => call.text(name))
    // `regionName` gives '' for an unknown province or city, which is refused here.
    const region = regionName(province, city, area) || refuse('请选择所在地区！')
    const [station, user, phone, address] = ['stationName', 'userName', 'userPhone', 'userCompleteAddress'].map(name =>
      call.text(name),
    )
    // Written after all checks, so a refused form leaves the earlier state as it was.
    Object.assign(own, { CertificationState: 0, text: [station, user, phone, region, address].join(' · ') })
    // The condition is needed because a reviewer may have judged the application in the meantime.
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
      // Returns the action instead of running it, so the state changes when the reviewer chooses,
      // not when the list is built.
      const judge = (CertificationState: 1 | 2) => () => void Object.assign(own, { CertificationState })
      return {
        id: String(account.UserId),
        text: own.text,
        acts: { 通过: judge(1), 不通过: judge(2) },
      }
    }),
)
