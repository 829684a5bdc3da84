import table from './cities.json'

/** A city as lists of them name it. */
export interface City {
  name: string
}
/** The cities that begin with one letter. */
export interface CityGroup<Of extends City = City> {
  letter: string
  cities: Of[]
}

interface AirportCity extends City {
  pinyin: string
}

/** The built-in table of 241 cities. */
const cities: AirportCity[] = table.cities.map(({ cityName, pinyin }) => ({ name: cityName, pinyin }))
export const hotCities: City[] = table.hotCity.map(({ cityName }) => ({ name: cityName }))

export const cityGroups: CityGroup[] = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
  .map(letter => ({ letter, cities: cities.filter(({ pinyin }) => pinyin[0].toUpperCase() === letter) }))
  .filter(group => group.cities.length)

/** Cities whose name or pinyin holds a text, in the order of the table. */
export const citiesWith = (text: string) =>
  cities.filter(({ name, pinyin }) => name.includes(text) || pinyin.includes(text))
