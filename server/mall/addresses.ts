import { areaList } from '@vant/area-data'
import type { DeliveryAddress } from '../../src/mall/address/address.ts'
import { hasSpecial, isMobile } from '../../src/shell/text/checks.ts'
import { type Account, perUser, secret } from '../core/accounts.ts'
import { type Call, type Controller, refuse, signedIn } from '../core/call.ts'

const MOST = 20
/** The default address is the first. */
const addresses = perUser((): DeliveryAddress[] => [])

export const findAddress = (account: Account, id: string) =>
  addresses(account).find(address => address.DeliveryId === id) ?? refuse('收货地址不存在，请重新选择')

function read(call: Call) {
  const [ProvinceCode, CityCode, AreaCode] = ['provinceCode', 'cityCode', 'areaCode'].map(call.text, call)
  const address = {
    Receiver: call.text('receiver'),
    MobilePhone: call.text('mobilePhone'),
    ProvinceCode,
    CityCode,
    AreaCode,
    Province: areaList.province_list[ProvinceCode],
    City: areaList.city_list[CityCode],
    Area: areaList.county_list[AreaCode],
    Address: call.text('address'),
    IsDefault: call.flag('isDefault'),
  }
  if (!address.Province || !address.City || !address.Area) refuse('请选择地区')
  if (!isMobile(address.MobilePhone)) refuse('请输入正确格式的手机号')
  if (!address.Receiver || hasSpecial(address.Receiver)) refuse('收货人有误')
  if (!address.Address || hasSpecial(address.Address)) refuse('详细地址有误')
  return address
}

function makeDefault(own: DeliveryAddress[], chosen: DeliveryAddress) {
  for (const address of own) address.IsDefault = address === chosen
  own.splice(own.indexOf(chosen), 1)
  own.unshift(chosen)
}

export const deliveryAddresses: Controller = {
  'AddressBase/GetDeliveryAddressesList': signedIn(call => addresses(call.user)),
  'AddressBase/GetDeliveryAddress': signedIn(call => findAddress(call.user, call.text('deliveryId'))),
  'AddressBase/AddDeliveryAddress': signedIn(call => {
    const own = addresses(call.user)
    if (own.length >= MOST) refuse(`最多只可添加${MOST}条收货地址`)
    const added = { DeliveryId: secret(), ...read(call) }
    own.push(added)
    if (added.IsDefault || own.length === 1) makeDefault(own, added)
  }),
  'AddressBase/UpdateDeliveryAddress': signedIn(call => {
    const changed = Object.assign(findAddress(call.user, call.text('deliveryId')), read(call))
    if (changed.IsDefault) makeDefault(addresses(call.user), changed)
  }),
  'AddressBase/UpdateDefaultAddress': signedIn(call =>
    makeDefault(addresses(call.user), findAddress(call.user, call.text('deliveryId'))),
  ),
  'AddressBase/DeleteDeliveryAddress': signedIn(call => {
    const own = addresses(call.user)
    const gone = findAddress(call.user, call.text('deliveryId'))
    own.splice(own.indexOf(gone), 1)
    if (gone.IsDefault && own.length) own[0].IsDefault = true
  }),
}
