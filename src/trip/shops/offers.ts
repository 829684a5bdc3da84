import { list, record } from '@/shell/api/record'

/** What a shop lets people pay off by renting. Only whether there is anything counts. */
const Offers = record({ bike: list(Boolean), battery: list(Boolean) })
export const readOffers = (sent: unknown) => Offers(Object(sent))!

/**
 * The kind that was chosen, or the other one when a shop offers only that; undefined when it offers neither. 0 stands for
 * e-bikes, 1 for batteries.
 */
export function kindOnOffer(offers: ReturnType<typeof readOffers>, chosen: number) {
  const has = [offers.bike, offers.battery].map(({ length }) => length > 0)
  return has[chosen] ? chosen : has[1 - chosen] ? 1 - chosen : undefined
}
