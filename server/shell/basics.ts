import { randomInt } from 'node:crypto'
import { areaList } from '@vant/area-data'
import { contractAddress } from '../account/earnings.ts'
import { addUserFacts, userFacts } from '../core/accounts.ts'
import { type Call, type Controller, signedIn } from '../core/call.ts'
import { signUpload, storeFile } from '../core/files.ts'

addUserFacts(account => ({
  UserId: account.UserId,
  UserName: account.UserName,
  UserPicture: account.UserPicture,
  UserPhone: account.UserPhone,
  UserSex: account.UserSex,
  UserBirthday: account.UserBirthday,
}))

/** Places by code: a province ends in 0000, a city in 00, and each begins as the one it lies in. */
const within = (list: Record<string, string>, code: string, digits: number) =>
  Object.entries(list).filter(([place]) => place.slice(0, digits) === code.slice(0, digits))

const jobs: Record<string, string[]> = {
  互联网: ['工程师', '产品经理', '设计师', '运营'],
  教育: ['教师', '培训师', '学生'],
  医疗: ['医生', '护士', '药师'],
  服务业: ['店主', '厨师', '骑手', '导购'],
  制造业: ['技术员', '质检员', '生产管理'],
  自由职业: ['自媒体', '摄影师', '其他'],
}
const incomes = ['3000元以下', '3000-5000元', '5000-10000元', '10000-20000元', '20000元以上']
const dictionary = (texts: string[], first: number) =>
  texts.map((DicContent, index) => ({ DicID: first + index, DicContent }))

const uploads = async (call: Call) => {
  const files = [(call.body as { files?: unknown }).files].flat()
  return Promise.all(
    files.map(async file => {
      const ImagePath = `Upload/Image/${Date.now()}${randomInt(10000)}`
      await storeFile(ImagePath, file)
      return { ImagePath, ImageUrl: `/files/${ImagePath}` }
    }),
  )
}

export const basics: Controller = {
  'User/GetUserInformation': signedIn(call => userFacts(call.user)),
  'User/GetUserPhone': signedIn(call => ({ UserPhone: call.user.UserPhone })),

  'AddressBase/GetProvincesList': () =>
    Object.entries(areaList.province_list).map(([ProvinceCode, ProvinceName]) => ({ ProvinceCode, ProvinceName })),
  'AddressBase/GetCityList': call =>
    within(areaList.city_list, call.text('ProvinceCode'), 2).map(([CityCode, CityName]) => ({ CityCode, CityName })),
  'AddressBase/GetAreas': call =>
    within(areaList.county_list, call.text('CityCode'), 4).map(([AreaCode, AreaName]) => ({ AreaCode, AreaName })),

  'Dic/GetPOccupationDicList': () => dictionary(Object.keys(jobs), 1),
  'Dic/GetSubOccupationDicList': call => {
    const parent = call.number('dicPID')
    return dictionary(Object.values(jobs)[parent - 1] ?? [], parent * 10 + 1)
  },
  'Dic/GetPriceDicList': () => dictionary(incomes, 91),

  'ImageUpload/UploadImage': uploads,
  'ImageUpload/GetOSSSignature': signedIn(call => signUpload(call.text('ossDir'), call.user)),

  // true switches a function off
  'FunctionSwitch/GetFunctionSwitchByFunctionId': call => ({
    IsEnable: false,
    MinPayScontractUrl: call.text('functionId') === 'UserWithdrawalApplication' ? contractAddress(call) : '',
  }),
  'AppVersion/GetAppVersion': ({ origin }) => ({
    IsUpdate: false,
    AndroidMarketLink: `${origin}/download?pkg=com.shuobei.app`,
    IOSMarketLink: `${origin}/download?app=shuobei`,
  }),
}
