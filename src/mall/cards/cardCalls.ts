import { quietCall } from '@/shell/api/call'
import type { GiftCardRow } from './cards'

/** Tells the server that a gift card has been handed to a friend, or claimed by him. Nothing depends on it. */
export const renewGiftTime = (payOrderID?: GiftCardRow['PayOrderID']) =>
  void quietCall('MembershipCardRecord/UpdateGiveMemberCardTime', { payOrderID }).catch(() => {})
