import { ref } from 'vue'
import { quietCall } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { callOnce } from '@/shell/api/once'
import { flag, id, number, type Read, record, text } from '@/shell/api/record'
import { useAction, useSubmit } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'

/** `GiftBagType` of goods that are sent; others are exchanged later. */
export const SENT = 0

/** What comes with a level that was paid for. */
const GiftBag = record({
  IsReceive: flag,
  GiftBagType: number,
  /** The goods, and the picture behind them. */
  PartnerGiftPicture: text,
  GiftBackground: text,
  /** The level whose bag is exchanged later, from 1 on, and its worth in yuan. */
  RecommenderLevel: number,
  GiftAmount: number,
  /** Identifies the collected bag when it is exchanged. */
  RARId: id,
})
export type GiftBag = Read<typeof GiftBag>

/** What a bag came with: an order that was just paid, or the user's payment for a level. */
interface Source {
  orderID: string
  payPartnerID: string | number
}

const ask = (source: Source) => quietCall('PayPartnerRecord/GetGiftInfo', source).then(GiftBag)

/** The gift bag that is open. `collected` runs when the user has got it. */
export function useGiftBag(collected: () => unknown) {
  const bag = ref<GiftBag>()
  const isOpen = ref(false)
  let source: Source

  const open = useAction(async ({ orderID = '', payPartnerID = '' }: Partial<Source>) => {
    const from = { orderID, payPartnerID }
    const found = await ask(from).catch(orNothing)
    if (!found) return notice('暂无可领取礼包')
    if (found.IsReceive) return notice('您已领取该礼包')
    source = from
    bag.value = found
    isOpen.value = true
  })

  const collect = useSubmit(async (deliveryId?: string | number) => {
    const sent = await callOnce(
      'PayPartnerRecord/CollectGiftBag',
      { ...source, deliveryId },
      {
        showLoading: false,
        async changed() {
          const found = await ask(source)
          return found?.IsReceive && found
        },
      },
    )
    const collectedBag = GiftBag(sent)
    if (!collectedBag?.IsReceive) return notice('礼包领取失败')
    bag.value = collectedBag
    // the user can go on to the goods meanwhile
    void collected()
  })

  return { bag, isOpen, open, collect }
}
