import { expect, test } from 'vitest'
import { readPlace } from './place'

const bank = { latitude: 31.2304, longitude: 121.4737, shopName: '外滩咖啡', address: '圆明园路', distance: 1.2 }
const nowhere = { latitude: 22.5433, longitude: 114.0579, shopName: '', address: '', distance: 0 }

test.each([
  [JSON.stringify(bank), bank],
  [JSON.stringify({ ...bank, latitude: '31.2304', distance: null }), { ...bank, distance: 0 }],
  [JSON.stringify({ ...bank, latitude: 500 }), { ...bank, latitude: 22.5433, longitude: 114.0579 }],
  [JSON.stringify({ latitude: '<b>' }), nowhere],
  ['null', nowhere],
  ['{"latitude"', nowhere],
  [undefined, nowhere],
])('the map page reads %s', (data, place) => {
  expect(readPlace(data)).toEqual(place)
})
