import { computed, reactive, ref, watch } from 'vue'
import { call } from '../api/call'
import { id, list, type Read, record, text } from '../api/record'
import { usePage } from '../page/page'

const Entry = record({ DicID: id, DicContent: text })
type Entry = Read<typeof Entry>
const ask = (url: string, data?: object) => call(`Dic/${url}`, data, { showLoading: !data }).then(list(Entry))

/** The three columns of an occupation picker: industries, occupations of the picked industry, incomes. */
export function useOccupations(first: string[] = []) {
  const { onLoad, onShow } = usePage()
  /** The picked ids. */
  const picked = ref(first)
  const industries = ref<Entry[]>([])
  /** By industry, so that a stale response doesn't fill the column of another one. */
  const occupations = reactive<Record<string, Entry[]>>({})
  const incomes = ref<Entry[]>([])

  onLoad(async () => (industries.value = await ask('GetPOccupationDicList')))
  onLoad(async () => (incomes.value = await ask('GetPriceDicList')))

  const industry = computed(() => String(picked.value[0] ?? industries.value[0]?.DicID ?? ''))
  async function getOccupations() {
    const id = industry.value
    // sent back in its original type
    const dicPID = industries.value.find(({ DicID }) => String(DicID) === id)?.DicID
    if (dicPID === undefined || occupations[id]?.length) return
    occupations[id] = await ask('GetSubOccupationDicList', { dicPID })
  }
  watch([industry, industries], getOccupations)
  onShow(getOccupations)

  const lists = (of: string) => [industries.value, occupations[of] ?? [], incomes.value]
  const columns = computed(() =>
    lists(industry.value).map(list => list.map(entry => ({ text: entry.DicContent, value: String(entry.DicID) }))),
  )
  /** The texts of three ids; undefined while one of them is unknown. */
  function wordsFor(ids: unknown[]) {
    const words = lists(String(ids[0])).map(
      (list, column) => list.find(entry => String(entry.DicID) === String(ids[column]))?.DicContent,
    )
    return words.every(word => word !== undefined) ? (words as string[]) : undefined
  }
  return { picked, columns, wordsFor }
}
