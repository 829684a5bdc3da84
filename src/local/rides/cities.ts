import { list, record, text } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import type { City, CityGroup } from '../cities/cities'

/** The city that was chosen for the address search, until the search has taken it over. */
export const chosenCity = personal(() => '')

/** A city with all words that it can be found by. */
interface RideCity extends City {
  words: string[]
}

/** The server names the fields of the spellings differently, so every text counts. Cities without a name are left out. */
function readCity(sent: unknown): RideCity | undefined {
  const fields: unknown[] = Object.values(Object(sent))
  const words = fields.flatMap(field => (typeof field === 'string' ? field.split(',') : []))
  const name = text(Object(sent).CityName)
  return name ? { name, words } : undefined
}
const Cities = record({
  HotCity: list(readCity),
  CityList: list(record({ CityInitials: text, DataList: list(readCity) })),
})

export function readCities(sent: unknown) {
  const { HotCity: hot = [], CityList = [] } = Cities(sent) ?? {}
  return { hot, groups: CityList.map(({ CityInitials: letter, DataList: cities }) => ({ letter, cities })) }
}

/** The cities of which a word begins with a text. The server writes spellings in capitals. */
export const findCities = (groups: CityGroup<RideCity>[], text: string) =>
  groups.flatMap(({ cities }) => cities).filter(({ words }) => words.some(word => word.startsWith(text.toUpperCase())))
