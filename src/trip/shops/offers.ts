import { listOf } from '@/shell/api/answer'

/**
 * What a shop lets people pay off by renting: the kind that was chosen, or the other one when only that is on offer.
 * Nothing when neither is. 0 stands for e-bikes, 1 for batteries.
 */
export function kindOnOffer(offers: { bike?: unknown; battery?: unknown } | null, chosen: number) {
  const has = [offers?.bike, offers?.battery].map(list => listOf(list).length > 0)
  return has[chosen] ? chosen : has[1 - chosen] ? 1 - chosen : undefined
}
