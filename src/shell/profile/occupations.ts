import { computed, reactive, ref, watch, type Ref } from 'vue'
import { call } from '../api/call'
import { orNothing } from '../api/errors'
import { id, list, record, text, type Read } from '../api/record'
import { usePage } from '../page/page'

const Entry = record({ DicID: id, DicContent: text })
type Entry = Read<typeof Entry>
const ask = async (url: string, data?: object) =>
  (await call(`Dic/${url}`, data, { showLoading: !data }).then(list(Entry)).catch(orNothing)) ?? []

/** What people do and earn, as three wheels: industries, the occupations of the picked one, incomes. */
export function useOccupations(first: string[] = []) {
  const { onShow } = usePage()
  /** The ids under the wheels. */
  const picked = ref(first)
  const industries = ref<Entry[]>([])
  /** By industry: an answer that comes late fills no other one's wheel. */
  const occupations = reactive<Record<string, Entry[]>>({})
  const incomes = ref<Entry[]>([])

  /** Loads a list; one that stayed empty, whatever the reason, is asked for again at the next show. */
  const fill = (list: Ref<Entry[]>, url: string) =>
    onShow(async () => {
      if (!list.value.length) list.value = await ask(url)
    })
  fill(industries, 'GetPOccupationDicList')
  fill(incomes, 'GetPriceDicList')

  const industry = computed(() => String(picked.value[0] ?? industries.value[0]?.DicID ?? ''))
  async function getOccupations() {
    const id = industry.value
    // the server gets its id back as it was, a number or a text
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
  /** The words for three ids; nothing while one of them is unknown. */
  function wordsFor(ids: unknown[]) {
    const words = lists(String(ids[0])).map(
      (list, column) => list.find(entry => String(entry.DicID) === String(ids[column]))?.DicContent,
    )
    return words.every(word => word !== undefined) ? (words as string[]) : undefined
  }
  return { picked, columns, wordsFor }
}
