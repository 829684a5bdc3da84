import { number, type Read, record, text } from '@/shell/api/record'
import { cents, yuan } from '@/shell/text/money'

const ChargingInfo = record({
  status: number,
  /** How long the current has been flowing, in seconds, which is the unit of the price. */
  usedMin: number,
  /** In kilowatt hours. */
  TotalKPH: number,
  batteryCode: text,
  Voltage: text,
  InElecFlow: text,
  /** Several readings in °C, separated by commas. */
  Temperature: text,
  MosTemperature: text,
  /** Charge and health, in percent. */
  SOC: number,
  SOH: text,
  /** How often the battery has been charged. */
  Loop: text,
})
/** What a pile reports of a running charge. */
export type ChargingInfo = Read<typeof ChargingInfo>

/** Undefined while the pile has nothing to report. */
export function readCharge(data: unknown) {
  const { body } = Object(data)
  if (!body) return
  // the battery may report a status of its own
  const { status, usedMin, TotalKPH } = body
  return ChargingInfo({ ...body.batteryInfo, status, usedMin, TotalKPH })
}

/** The highest of some readings, which come as one text. */
export const hottest = (readings: string) => Math.max(...readings.split(',').map(part => parseInt(part) || 0))

/** What a charge has cost so far, in yuan; '' while a price is missing. */
export const feeOf = (price: string, startingPrice: string, usedMin: number) =>
  price && startingPrice ? yuan(cents(Number(startingPrice) + Number(price) * usedMin)).toFixed(2) : ''

/** States of a charge, as the rental side numbers them. After a finished one the gun has to be unplugged. */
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
