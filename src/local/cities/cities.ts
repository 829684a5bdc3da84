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

/** The built-in table of 241 cities with an airport. */
const cities = table.cities.map(({ cityName: name, ...spellings }) => ({ name, ...spellings }))
export const hotCities: City[] = table.hotCity.map(({ cityName }) => ({ name: cityName }))

export const cityGroups: CityGroup[] = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
  .map(letter => ({ letter, cities: cities.filter(({ pinyin }) => pinyin[0].toUpperCase() === letter) }))
  .filter(group => group.cities.length)

/** Cities whose name or pinyin holds a text, in the order of the table. */
export const citiesWith = (text: string) =>
  cities.filter(({ name, pinyin }) => name.includes(text) || pinyin.includes(text))

/** Cities of which the name, the airport's code or a spelling begins with a text. */
export const citiesFrom = (text: string) =>
  cities.filter(({ name, code, pinyin, py }) => [name, code, pinyin, py].some(word => word.startsWith(text)))
