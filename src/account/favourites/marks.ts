import { computed, reactive, ref } from 'vue'
import { call } from '@/shell/api/call'
import { useList } from '@/shell/api/pagedList'
import { id, number, paged, type Read, record, text } from '@/shell/api/record'
import { useSubmit } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'

/** A row of goods, a shop or a course. Each kind has fields of its own. */
const Mark = record({
  ProductId: id,
  ProductName: text,
  ImagePath: text,
  ShopType: number,
  ActiveProductType: number,
  ActivityPrice: number,
  MemberPrice: number,
  Price: number,

  ShopId: id,
  ShopName: text,
  ShopPortraitImageUrl: text,
  ShopReviews: number,
  Consumption: text,

  Id: id,
  CourseName: text,
  CourseUrl: text,
  CreationTimeFormat: text,
  PlayNum: text,
})
export type Mark = Read<typeof Mark>

/** A list of favourites or of viewed products. */
export interface Kind {
  title: string
  url: string
  deleteUrl: string
  /** The id of a row. */
  key: 'ProductId' | 'ShopId' | 'Id'
  /** The request to delete rows. */
  body: (ids: Mark['Id'][]) => object
  /** The notice when none is selected. */
  none: string
  sizeField?: 'pageRows'
}

interface Texts {
  question: string
  done: string
}

/** A list of one kind at a time, whose rows can be selected and deleted together. */
export function useMarks(kind: () => Kind, { question, done }: Texts, showLoading = true) {
  const { onLoad, onBottom, confirmDialog } = usePage()
  const isManaging = ref(false)
  const selected = ref<unknown[]>([])
  const idOf = (row: Mark) => row[kind().key]
  const list = useList(
    ({ pageIndex, pageSize }) => {
      const { url, sizeField = 'pageSize' } = kind()
      return call(url, { pageIndex, [sizeField]: pageSize }, { showLoading }).then(paged(Mark))
    },
    { id: idOf },
  )
  const isSelected = (row: Mark) => selected.value.includes(idOf(row))
  const isAll = computed(() => list.rows.every(isSelected))

  function reload() {
    selected.value = []
    return list.reload(true)
  }
  onLoad(reload)
  onBottom(list.next)

  const remove = useSubmit(async () => {
    const { none, deleteUrl, body } = kind()
    const ids = list.rows.filter(isSelected).map(idOf)
    if (!ids.length) return notice(none)
    if (!(await confirmDialog({ title: '提示', content: question }))) return
    await call(deleteUrl, body(ids))
    notice(done, 'success')
    isManaging.value = false
    await reload()
  })

  return reactive({
    list,
    isManaging,
    isAll,
    isSelected,
    reload,
    remove,
    select(row: Mark) {
      selected.value = isSelected(row) ? selected.value.filter(id => id !== idOf(row)) : [...selected.value, idOf(row)]
    },
    selectAll: () => void (selected.value = isAll.value ? [] : list.rows.map(idOf)),
  })
}

export type Marks = ReturnType<typeof useMarks>
