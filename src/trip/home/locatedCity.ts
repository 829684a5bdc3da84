import { computed, ref } from 'vue'
import { usePage } from '@/shell/page/page'
import { useTrips } from '@/shell/rental/riderSession'
import { phonePlace } from '../place'

/** The rider's city for the header. It is located once, and again at every visit until that has worked. */
export function useLocatedCity() {
  const trips = useTrips()
  const hasFailed = ref(false)
  usePage().onShow(() => {
    if (trips.userLocation) return
    hasFailed.value = false
    phonePlace().then(
      ({ city }) => trips.commitUserLocation(city),
      () => (hasFailed.value = true),
    )
  })
  return computed(() => trips.userLocation || (hasFailed.value ? '获取定位失败' : '定位中'))
}
