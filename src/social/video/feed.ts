import { computed, reactive, ref, watch } from 'vue'
import { newest } from '@/shell/api/newest'
import { useList } from '@/shell/api/pagedList'
import { useVisible } from '../visible'
import type { askForFeed, ShortVideo } from './shortVideo'

/** How long a video takes to come to rest after a swipe. */
export const SETTLING = 300
const SECOND_TAP = 500
const SECOND_TAB_TAP = 250
const SIZE = 3
const MOST_WATCHED = 20
/** Who has moved his finger so often at the end wants to hear once more that it is one. */
const MANY_MOVES = 15

/** What goes on around the feed. */
interface Surroundings {
  ask: typeof askForFeed
  /** The clock. */
  after: (ms: number, run: () => unknown) => () => void
  like: (video: ShortVideo) => unknown
  tell: (text: string) => void
  /** Takes the ids of what was watched. False when they have to be told again. */
  report: (ids: ShortVideo['VideoId'][]) => Promise<boolean>
  /** On a phone of this kind every video waits for a tap when the person comes back, else only the first one goes on. */
  waitsOnReturn: boolean
}

/** Videos one under another, of which the person sees one: which plays, what a tap means, and what he has watched. */
export function useFeed({ ask, after, like, tell, report, waitsOnReturn }: Surroundings) {
  /** The list of those whom he follows, not the one that the server has chosen for him. */
  const isFollowed = ref(false)
  const list = useList(page => ask(page, isFollowed.value), { size: SIZE, id: ({ VideoId }) => VideoId })
  const videos = useVisible(list)

  const at = ref(0)
  const current = computed<ShortVideo | undefined>(() => videos.value[at.value])
  const isLast = () => at.value === videos.value.length - 1

  const isSeen = ref(false)
  const isMoving = ref(false)
  /** 'play' since the list came, 'continue' since a swipe, a tap or his return. */
  const state = ref<'play' | 'continue' | 'pause'>('pause')

  // the next ones are there before he gets to them
  watch([() => list.rows, at], () => list.rows.length && videos.value.length - at.value <= SIZE && void list.next())

  // ---- what he has watched ----

  const watched = new Set<ShortVideo['VideoId']>()
  function watchCurrent() {
    const isChosen = !isFollowed.value && current.value?.IsRecommend === 1
    if (isChosen && watched.size < MOST_WATCHED) watched.add(current.value!.VideoId)
  }
  async function reportWatched() {
    const ids = [...watched]
    if (await report(ids)) ids.forEach(id => watched.delete(id))
  }

  // ---- the list ----

  /** Changes whenever the list begins anew. */
  const run = ref(0)
  let toldOfEnd = false
  const reload = newest(list.reload)
  /** Begins anew. The old videos stay until the new ones are there, unless another list is wanted. False when it fails. */
  async function load(isOther = false) {
    await reload(isOther)
    if (list.status === 'failed') return false
    run.value++
    at.value = 0
    toldOfEnd = false
    state.value = isSeen.value ? 'play' : 'pause'
    watchCurrent()
    return true
  }

  // ---- taps and swipes ----

  let rest = () => {}
  function swiped(index: number) {
    at.value = index
    state.value = 'continue'
    isMoving.value = true
    rest()
    rest = after(SETTLING, () => (isMoving.value = false))
    watchCurrent()
  }

  /** What his last single tap found. */
  let tapped: typeof state.value | undefined
  let taps = 0
  /** One tap pauses or plays, two like the video or take that back. */
  function tap() {
    const video = current.value!
    taps++
    if (taps === 2) like(video)
    if (taps > 1) return
    after(SECOND_TAP, () => {
      const isSingle = taps === 1
      taps = 0
      if (!isSingle || current.value !== video) return
      tapped = state.value
      state.value = tapped === 'pause' ? 'continue' : 'pause'
    })
  }

  let tabTaps = 0
  /** Two taps on the open tab begin anew. */
  async function tapTab() {
    if (++tabTaps === 2) return load()
    if (tabTaps === 1) after(SECOND_TAB_TAP, () => (tabTaps = 0))
  }

  let moves = 0
  /** The finger moves over the list, and leaves it. Who pulls at the last video hears once that nothing comes after it. */
  const moved = () => void (isLast() && moves++)
  function lifted() {
    if (!isLast()) return
    if (list.status === 'failed') return list.next()
    if (tapped && moves > MANY_MOVES) toldOfEnd = false
    if (tapped === 'play' || toldOfEnd || list.status !== 'end') return
    tell('已经是最后一条咯~')
    toldOfEnd = true
    moves = 0
  }

  const pause = () => void (state.value = 'pause')

  return reactive({
    videos,
    at,
    run,
    isFollowed,
    status: computed(() => list.status),
    /** The person has stopped the video himself, or comes back to one that waits for him. */
    isPaused: computed(() => state.value === 'pause'),
    /** Only the video he looks at plays, and only while he does. */
    isPlaying: computed(() => isSeen.value && !isMoving.value && state.value !== 'pause'),
    load,
    swiped,
    pause,
    tap,
    tapTab,
    moved,
    lifted,
    /** `isOutdated`: something has changed on other pages. */
    async shown(isOutdated: boolean) {
      isSeen.value = true
      at.value = Math.max(0, Math.min(at.value, videos.value.length - 1))
      state.value = at.value || waitsOnReturn ? 'pause' : 'continue'
      return !list.rows.length || isOutdated ? load() : true
    },
    async left() {
      isSeen.value = false
      pause()
      await reportWatched()
    },
    async refresh() {
      void reportWatched()
      return load()
    },
    async choose(followed: boolean) {
      if (followed === isFollowed.value) return
      isFollowed.value = followed
      await load(true)
    },
  })
}
