import { ref } from 'vue'
import { complete } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { useAction } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'

/** `GiftBagType` of goods that are sent; others are exchanged later. */
export const SENT = 0

/** What comes with a level that was paid for. */
export interface GiftBag {
  IsReceive: boolean
  GiftBagType: number
  /** The goods, and what they lie on. */
  PartnerGiftPicture: string
  GiftBackground: string
  /** The level whose bag is exchanged later, from 1 on, and its worth in yuan. */
  RecommenderLevel: number
  GiftAmount: number
  /** Names the collected bag where it is exchanged. */
  RARId: string
}
const read = (bag: GiftBag) =>
  complete(bag, { numbers: ['GiftBagType', 'RecommenderLevel', 'GiftAmount'], texts: ['RARId'] })

/** What a bag came with: an order that was just paid, or what the user has paid for a level. */
interface Source {
  orderID: string
  payPartnerID: string | number
}

const ask = (data: Source) =>
  $request<GiftBag | null>({ url: 'PayPartnerRecord/GetGiftInfo', method: 'POST', data, showLoading: false })

/** The gift bag that is open. `collected` runs when it has become the user's. */
export function useGiftBag(collected: () => unknown) {
  const bag = ref<GiftBag>()
  const isOpen = ref(false)
  let source: Source

  const open = useAction(async ({ orderID = '', payPartnerID = '' }: Partial<Source>) => {
    const from = { orderID, payPartnerID }
    const { ErrorCode, Data } = await ask(from)
    if (ErrorCode !== 200 || !Data) return notice('暂无可领取礼包')
    if (Data.IsReceive) return notice('您已领取该礼包')
    source = from
    bag.value = read(Data)
    isOpen.value = true
  })

  const collect = useAction(async (deliveryId?: string) => {
    const { ErrorCode, Data, Msg } = await once<GiftBag | null>(
      {
        url: 'PayPartnerRecord/CollectGiftBag',
        data: { ...source, deliveryId },
        // one bag is collected once, wherever it was to be sent at an earlier try
        intent: source,
        showLoading: false,
      },
      {
        changed: async () => {
          const found = granted(await ask(source))
          return found?.IsReceive && found
        },
      },
    )
    if (ErrorCode !== 200) return notice(Msg)
    if (!Data?.IsReceive) return notice('礼包领取失败')
    bag.value = read(Data)
    // nobody waits for it to go on to the goods
    void collected()
  })

  return { bag, isOpen, open, collect }
}
