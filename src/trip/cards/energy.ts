import { number, record, text } from '@/shell/api/record'

/** What a rider has bought for his charging card. */
export const EnergyPurchase = record({
  id: text,
  status: number,
  /** In yuan. */
  energy: number,
  createTime: text,
})
export const ENERGY_PURCHASES = '/BuyEnergyController/selectList'
