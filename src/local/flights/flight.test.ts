import { describe, expect, it } from 'vitest'
import { ALL, dayCells, faultIn, fieldsGone, filterOf, offered, sentPassengers } from './flight'

describe('the days to choose from', () => {
  const now = new Date('2027-02-27T09:00').getTime()
  const shown = (named: string[], date: string) =>
    dayCells(named, date, now).map(cell => `${cell.day} ${cell.showDate}`)

  it('are those of the server, and the one whose flights are shown', () => {
    expect(shown(['2027-3-1', '2027-03-02 00:00:00'], '2027-03-01')).toEqual(['周一 03-01', '周二 03-02'])
    expect(shown(['2027-03-01'], '2027-02-28')).toEqual(['周天 02-28', '周一 03-01'])
  })
  it('are the next seven when the server names none', () => {
    expect(shown([], '2027-02-27').at(-1)).toBe('周五 03-05')
    expect(shown([], '2027-02-27')).toHaveLength(7)
  })
})

const all = { AircraftSeats: ALL, FlightCompanyName: ALL, TakeOffTimeSlot: ALL }

it('sends only what flights are narrowed down by', () => {
  expect(filterOf(all)).toEqual({})
  expect(filterOf({ ...all, FlightCompanyName: '海岸航空', TakeOffTimeSlot: '上午（06:00-12:00）' })).toEqual({
    FlightCompanyName: ['海岸航空'],
    TakeOffTimeSlot: ['06:00-12:00'],
  })
})

it.each([
  ['has others', ['云翼航空'], ['FlightCompanyName']],
  ['has it in another place', ['云翼航空', '海岸航空'], []],
  ['has no flight that would tell', [], []],
])('keeps a chosen airline by its name, unless the day %s', (_, names, gone) => {
  const FlightCompanyName = offered(names, [ALL, '海岸航空'])
  const options = { AircraftSeats: [ALL], FlightCompanyName, TakeOffTimeSlot: [ALL] }
  expect(fieldsGone({ ...all, FlightCompanyName: '海岸航空' }, options)).toEqual(gone)
})

const good = { PassengerName: '王小明', PassengerPhone: '13800000000', CertificatesNumber: '44030119960520123X' }

it.each([
  [[], '请添加乘机人'],
  [[{ ...good, PassengerName: 'Ming' }], '请输入正确的乘客姓名'],
  [[{ ...good, PassengerName: ' ' }], '请输入姓名'],
  [[{ ...good, PassengerPhone: '12800000000' }], '请输入正确手机号'],
  [[good, { ...good, CertificatesNumber: '' }], '请输入身份证'],
  [[good, { ...good, CertificatesNumber: '440301199613201234' }], '请输入正确身份证号码'],
  [[good, { ...good, CertificatesNumber: '440301960520123' }], undefined],
  [[{ ...good, PassengerName: '王䶮' }], undefined],
])('finds the fault of every passenger: %#', (passengers, fault) => {
  expect(faultIn(passengers)?.fault).toBe(fault)
})

it('lets no identity number leave the phone in the clear', () => {
  const [{ CertificatesNumber, sign }] = sentPassengers([good])
  expect([CertificatesNumber, sign]).toEqual(['TkRRd016QXhNVGs1TmpBMU1qQXhNak5Z', 0])
})
