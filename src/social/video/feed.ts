import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { newest } from '@/shell/api/newest'
import { useList } from '@/shell/api/pagedList'
import { useVisible } from '../visible'
import type { askForFeed, ShortVideo } from './shortVideo'

/** The duration of the animation after a swipe. */
export const SETTLING = 300
const SECOND_TAP = 500
const SECOND_TAB_TAP = 250
const SIZE = 3
const MOST_WATCHED = 20
/** After so many moves at the last video the end is told again. */
const MANY_MOVES = 15

/** What the feed needs of its page. */
interface Dependencies {
  ask: typeof askForFeed
  /** Sets a timer, and returns the function that cancels it. */
  after: (ms: number, run: () => unknown) => () => void
  like: (video: ShortVideo) => unknown
  tell: (text: string) => void
  /** Reports the watched videos. False when that has to be repeated. */
  report: (ids: ShortVideo['VideoId'][]) => Promise<boolean>
  /** On return every video waits for a tap; otherwise the first one continues by itself. */
  waitsOnReturn: boolean
}

/** The state of a vertical video feed: the current video, playback, taps, and the watched videos. */
export function useFeed({ ask, after, like, tell, report, waitsOnReturn }: Dependencies) {
  /** Videos of followed users instead of recommendations. */
  const isFollowed = ref(false)
  const list = useList(page => ask(page, isFollowed.value), { size: SIZE, id: ({ VideoId }) => VideoId })
  const all = useVisible(list)

  /** A swipe or its animation is running. */
  const isMoving = ref(false)
  /** The rendered videos. New ones are added after the animation, which would jump otherwise. */
  const videos = shallowRef<ShortVideo[]>([])
  watch([all, isMoving], () => void (isMoving.value || (videos.value = all.value)), { flush: 'sync' })
  const at = ref(0)
  const current = computed<ShortVideo | undefined>(() => videos.value[at.value])
  const isLast = () => at.value === videos.value.length - 1

  const isSeen = ref(false)
  /** The swipe to the current video is still animated. */
  const isComing = ref(false)
  /** 'play' after loading the list, 'continue' after a swipe, a tap or a return to the page. */
  const state = ref<'play' | 'continue' | 'pause'>('pause')

  // loads the next page ahead of time
  watch([all, at], () => list.rows.length && all.value.length - at.value <= SIZE && void list.next())

  // ---- watched videos ----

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

  /** The initial index of the swiper, which only reads it when `run` makes it mount again. */
  const start = shallowRef({ at: 0, run: 0 })
  function standAt(place: number) {
    start.value = { at: place, run: start.value.run + 1 }
    at.value = place
    isMoving.value = isComing.value = false
  }

  let hasToldEnd = false
  const reload = newest(list.reload)
  /**
   * Loads the feed again. The old videos stay until the response comes, unless `isOther` asks for another list. On a
   * failure it throws, and the position is kept.
   */
  async function load(isOther = false) {
    await reload(isOther)
    standAt(0)
    hasToldEnd = false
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

  /** The state before the last single tap. */
  let tapped: typeof state.value | undefined
  let taps = 0
  /** One tap pauses or plays, two taps like or unlike. */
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
  /** Two taps on the open tab reload the feed. */
  async function tapTab() {
    if (++tabTaps === 1) return void after(SECOND_TAB_TAP, () => (tabTaps = 0))
    tabTaps = 0
    return load()
  }

  let moves = 0
  /** Called while the finger moves and when it lifts. A pull at the last video tells once that it is the last. */
  function moved() {
    rest()
    isMoving.value = true
    if (isLast()) moves++
  }
  function lifted() {
    if (isMoving.value) settle()
    if (!isLast()) return
    if (list.status === 'failed') return list.next()
    if (tapped && moves > MANY_MOVES) hasToldEnd = false
    if (tapped === 'play' || hasToldEnd || list.status !== 'end') return
    tell('已经是最后一条咯~')
    hasToldEnd = true
    moves = 0
  }

  const pause = () => void (state.value = 'pause')
  /** The current video when the user left. */
  let seen: ShortVideo | undefined

  return reactive({
    videos,
    at,
    start,
    isMoving,
    isFollowed,
    isSeen,
    status: computed(() => list.status),
    failure: computed(() => list.failure),
    /** Stopped by the user, or waiting for a tap after his return. */
    isPaused: computed(() => state.value === 'pause'),
    /** Only the current video plays, and only while the page is visible. */
    isPlaying: computed(() => isSeen.value && !isComing.value && state.value !== 'pause'),
    load,
    swiped,
    pause,
    tap,
    tapTab,
    moved,
    lifted,
    /** `isOutdated`: other pages have changed videos or follows. */
    async shown(isOutdated: boolean) {
      isSeen.value = true
      // the videos of a blocked user are gone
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
