import { expect, it } from 'vitest'
import { findCities, readCities } from './cities'
import { isOver, legsOf, RideOrder } from './order'
import { cityOf } from './places'
import { departures, refusal } from './times'

it.each([
  ['广东省深圳市宝安区', '深圳市'],
  ['北京市朝阳区', '北京市'],
  ['河北省石家庄市正定县', '正定县'],
  ['河南省郑州市新郑市', '新郑市'],
  ['海南省琼中黎族苗族自治县', '琼中黎族苗族自治县'],
  ['广西壮族自治区南宁市青秀区', '南宁市'],
  ['云南省大理白族自治州大理市', '大理市'],
  ['湖北省荆州市沙市区', '荆州市'],
  ['香港特别行政区', ''],
])('%s lies in %s', (district, city) => {
  expect(cityOf(district)).toBe(city)
})

const [from, to, here] = [1, 2, 3].map(at => ({ latitude: at, longitude: at }))
it.each([
  ['calling', 10, here, ['31 #ff4b4e', '12 #28d32e']],
  ['coming', 20, here, ['13 #c6c6c5', '32 #28d32e']],
  ['under way', 30, here, ['13 #c6c6c5', '32 #28d32e']],
  ['to be paid', 40, here, ['12 #28d32e']],
  ['under way, nobody knows where', 30, undefined, ['12 #28d32e']],
])('a ride that is %s shows its ways', (_, state, place, ways) => {
  const legs = legsOf(state, from, to, place)
  expect(legs.map(leg => `${leg.from.latitude}${leg.to.latitude} ${leg.colour}`)).toEqual(ways)
})

it.each([
  ['that waits in a state of its own', { IsSuccess: true, OrderState: 15 }, false],
  ['out of the list, to be paid', { OrderState: 40 }, false],
  ['out of the list, paid', { OrderState: 50 }, true],
  ['that there is none of', { IsSuccess: false, OrderId: 0 }, true],
])('a ride %s is followed unless it is over', (_, sent, over) => {
  expect(isOver(RideOrder(sent)!)).toBe(over)
})

it('offers the times of three days from a short while ahead', () => {
  const late = new Date(2027, 1, 27, 23, 15).getTime()
  const [today, ...days] = departures(late)
  expect(today).toMatchObject({
    text: '今天',
    children: [{ text: '23点', children: [{ text: '40分' }, { text: '50分' }] }],
  })
  expect(days.map(({ text, value, children }) => [text, value, children.length])).toEqual([
    ['明天', '2027-02-28', 24],
    ['后天', '2027-03-01', 24],
  ])
  const [next] = departures(late + 30 * 60000)
  expect([next.value, next.children[0].value, next.children[0].children[0].value]).toEqual(['2027-02-28', '00', '10'])
  expect(refusal('2027-02-27 23:15', late)).not.toBe('')
  expect(refusal('2027-02-27 23:16', late)).toBe('')
})

it.each([
  ['sz', ['深圳']],
  ['深', ['深圳']],
  ['S', ['深圳', '上海']],
  ['.', []],
  ['圳', []],
])('finds the ride cities from "%s"', (text, names) => {
  const city = (CityName: string, Spellings: string) => ({ CityName, Spellings, CityId: 1 })
  const DataList = [city('深圳', 'SHENZHEN,SZ'), city('上海', 'SHANGHAI,SH')]
  const { groups } = readCities({ HotCity: [], CityList: [{ CityInitials: 'S', DataList }] })
  expect(findCities(groups, text).map(({ name }) => name)).toEqual(names)
})
