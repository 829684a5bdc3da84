import { complete } from '@/shell/api/answer'
import { personal } from '@/shell/store/personal'
import { between, isMobile, noSpecial, required } from '@/shell/text/checks'

export interface DeliveryAddress {
  DeliveryId: string
  Receiver: string
  MobilePhone: string
  Province: string
  City: string
  Area: string
  ProvinceCode: string
  CityCode: string
  AreaCode: string
  Address: string
  IsDefault: boolean
}

export const readAddress = (address: DeliveryAddress) =>
  complete(address, {
    texts: ['Receiver', 'MobilePhone', 'Province', 'City', 'Area', 'ProvinceCode', 'CityCode', 'AreaCode', 'Address'],
  })

export const MOST_ADDRESSES = 20

/** The `DeliveryId` of the address that an order is to go to; '' for the default one. */
export const chosenAddress = personal(() => '')

const length = (min: number, max: number, name: string) => between(min, max, `${name}在 ${min} 到 ${max} 个字符`)

export const addressFields = {
  receiver: [required('请输入收货人'), length(1, 8, '姓名长度'), noSpecial('收货人不能输入特殊字符')],
  mobilePhone: [required('请输入手机号'), (value: string) => (isMobile(value) ? '' : '请输入正确格式的手机号')],
  /** The region as it is shown; its codes travel beside it. */
  result: [required('请选择地区')],
  address: [required('请输入详细地址'), length(2, 50, '详细地址'), noSpecial('详细地址不能输入特殊字符')],
}
