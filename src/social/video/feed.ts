import { computed, reactive, ref, shallowRef, watch } from 'vue'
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
  const all = useVisible(list)

  /** A finger moves the videos, or they are on their way to rest. */
  const isMoving = ref(false)
  /** Those that can be swiped to. New ones wait until these rest, or they would jump. */
  const videos = shallowRef<ShortVideo[]>([])
  watch([all, isMoving], () => void (isMoving.value || (videos.value = all.value)), { flush: 'sync' })
  const at = ref(0)
  const current = computed<ShortVideo | undefined>(() => videos.value[at.value])
  const isLast = () => at.value === videos.value.length - 1

  const isSeen = ref(false)
  /** The one that he has swiped to doesn't stand yet. */
  const isComing = ref(false)
  /** 'play' since the list came, 'continue' since a swipe, a tap or his return. */
  const state = ref<'play' | 'continue' | 'pause'>('pause')

  // the next ones are there before he gets to them
  watch([all, at], () => list.rows.length && all.value.length - at.value <= SIZE && void list.next())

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

  /** The place at which the swiper begins. It is drawn anew with each run, and only then takes another one. */
  const start = shallowRef({ at: 0, run: 0 })
  function standAt(place: number) {
    start.value = { at: place, run: start.value.run + 1 }
    at.value = place
    isMoving.value = isComing.value = false
  }

  let toldOfEnd = false
  const reload = newest(list.reload)
  /**
   * Begins anew. The old videos stay until the new ones are there, unless another list is wanted. Where those can't be
   * had it throws, and he keeps his place.
   */
  async function load(isOther = false) {
    await reload(isOther)
    standAt(0)
    toldOfEnd = false
    state.value = isSeen.value ? 'play' : 'pause'
    watchCurrent()
  }

  // ---- taps and swipes ----

  let rest = () => {}
  function settle() {
    rest()
    isMoving.value = true
    rest = after(SETTLING, () => (isMoving.value = isComing.value = false))
  }
  function swiped(index: number) {
    at.value = index
    state.value = 'continue'
    isComing.value = true
    settle()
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
    if (++tabTaps === 1) return void after(SECOND_TAB_TAP, () => (tabTaps = 0))
    tabTaps = 0
    return load()
  }

  let moves = 0
  /** The finger moves over the list, and leaves it. Who pulls at the last video hears once that nothing comes after it. */
  function moved() {
    rest()
    isMoving.value = true
    if (isLast()) moves++
  }
  function lifted() {
    if (isMoving.value) settle()
    if (!isLast()) return
    if (list.status === 'failed') return list.next()
    if (tapped && moves > MANY_MOVES) toldOfEnd = false
    if (tapped === 'play' || toldOfEnd || list.status !== 'end') return
    tell('已经是最后一条咯~')
    toldOfEnd = true
    moves = 0
  }

  const pause = () => void (state.value = 'pause')
  /** What he saw when he left. */
  let seen: ShortVideo | undefined

  return reactive({
    videos,
    at,
    start,
    isMoving,
    isFollowed,
    status: computed(() => list.status),
    /** The person has stopped the video himself, or comes back to one that waits for him. */
    isPaused: computed(() => state.value === 'pause'),
    /** Only the video he looks at plays, and only while he does. */
    isPlaying: computed(() => isSeen.value && !isComing.value && state.value !== 'pause'),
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
      // he may have blocked somebody, whose videos are gone then
      const found = videos.value.findIndex(video => video === seen)
      const place = found < 0 ? Math.max(0, Math.min(at.value, videos.value.length - 1)) : found
      if (place !== at.value) standAt(place)
      state.value = place || waitsOnReturn ? 'pause' : 'continue'
      if (!list.rows.length || isOutdated) await load()
    },
    async left() {
      isSeen.value = false
      seen = current.value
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
