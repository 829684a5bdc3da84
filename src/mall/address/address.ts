import { flag, id, type Read, record, text } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import { between, isMobile, noSpecial, required } from '@/shell/text/checks'

export const DeliveryAddress = record({
  DeliveryId: id,
  Receiver: text,
  MobilePhone: text,
  Province: text,
  City: text,
  Area: text,
  ProvinceCode: text,
  CityCode: text,
  AreaCode: text,
  Address: text,
  IsDefault: flag,
})
export type DeliveryAddress = Read<typeof DeliveryAddress>

export const MOST_ADDRESSES = 20

/** The `DeliveryId` of the address chosen for an order; '' for the default one. */
export const chosenAddress = personal((): DeliveryAddress['DeliveryId'] => '')

const length = (min: number, max: number, name: string) => between(min, max, `${name}在 ${min} 到 ${max} 个字符`)

export const addressFields = {
  receiver: [required('请输入收货人'), length(1, 8, '姓名长度'), noSpecial('收货人不能输入特殊字符')],
  mobilePhone: [required('请输入手机号'), (value: string) => (isMobile(value) ? '' : '请输入正确格式的手机号')],
  /** The names of the region; its codes are kept apart. */
  result: [required('请选择地区')],
  address: [required('请输入详细地址'), length(2, 50, '详细地址'), noSpecial('详细地址不能输入特殊字符')],
}
