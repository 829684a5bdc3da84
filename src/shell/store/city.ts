import { ref } from 'vue'

/** What the home tab names the person's place by: a district, or the city that he has chosen. */
export const placeName = ref('深圳')
/** The city around it. */
export const cityName = ref('深圳')
