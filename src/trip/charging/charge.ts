import { complete } from '@/shell/api/answer'
import { cents, yuan } from '@/shell/text/money'

/** What a pile tells of a charge while it runs. */
export interface ChargingInfo {
  status: number
  /** For how long the current has flown. */
  usedMin: number
  /** In kilowatt hours. */
  TotalKPH: number
  /** The battery: its number, volts, amperes, degrees in several places, percent of charge and of health, and charges. */
  batteryCode: string
  Voltage: string
  InElecFlow: string
  Temperature: string
  MosTemperature: string
  SOC: number
  SOH: string
  Loop: string
}

export const readCharge = ({ batteryInfo, ...body }: any): ChargingInfo =>
  complete<ChargingInfo>(
    { ...body, ...batteryInfo },
    {
      numbers: ['status', 'usedMin', 'TotalKPH', 'SOC'],
      texts: ['batteryCode', 'Voltage', 'InElecFlow', 'Temperature', 'MosTemperature', 'SOH', 'Loop'],
    },
  )

/** The highest of some readings, which come as one text. */
export const hottest = (readings: string) => Math.max(...readings.split(',').map(part => parseInt(part) || 0))

/** What a charge has cost so far, in yuan; '' while a price is missing. */
export const feeOf = (price: string, startingPrice: string, usedMin: number) =>
  price && startingPrice ? yuan(cents(Number(startingPrice) + Number(price) * usedMin)).toFixed(2) : ''

/** States of a charge, as the rental side numbers them. A done one waits for the gun to be unplugged. */
const CHARGING = 1
const DONE = 2
export const FULL = 100
/** What a report of the pile asks for. A full battery ends its charge, unless the rider has said no to that. */
export function nextStep({ SOC, status }: ChargingInfo, endsWhenFull: boolean) {
  if (SOC < FULL && status === CHARGING) return 'wait'
  if (SOC === FULL && endsWhenFull) return 'end'
  if (status === DONE) return 'unplug'
}

/** 125 reads 02分05秒. */
export const s_to_hs = (seconds: number) =>
  [`${Math.floor(seconds / 60)}分`, `${seconds % 60}秒`].map(part => part.padStart(3, '0')).join('')
