import { listOf } from '@/shell/api/answer'
import { personal } from '@/shell/store/personal'
import type { City, CityGroup } from '../cities/cities'

/** The city that was chosen for the address search, until the search has taken it over. */
export const chosenCity = personal(() => '')

type Record = { CityName: string } & { [field: string]: unknown }
export interface RideCities {
  HotCity: Record[]
  CityList: { CityInitials: string; DataList: Record[] }[]
}
/** A city with all words that it can be found by. */
interface RideCity extends City {
  words: string[]
}

const readCity = (record: Record): RideCity => ({
  name: String(record.CityName ?? ''),
  words: Object.values(record).flatMap(text => (typeof text === 'string' ? text.split(',') : [])),
})
const readAll = (records: unknown) =>
  listOf<Record>(records)
    .map(readCity)
    .filter(({ name }) => name)

export const readCities = (answer: RideCities | null) => ({
  hot: readAll(answer?.HotCity),
  groups: listOf<RideCities['CityList'][number]>(answer?.CityList).map(({ CityInitials, DataList }) => ({
    letter: String(CityInitials ?? ''),
    cities: readAll(DataList),
  })),
})

/** The cities of which a word begins with a text. The server writes spellings in capitals. */
export const findCities = (groups: CityGroup<RideCity>[], text: string) =>
  groups
    .flatMap(({ cities }) => cities)
    .filter(({ words }) => words.some(word => word.startsWith(text.trim().toUpperCase())))
