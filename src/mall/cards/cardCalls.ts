import { call } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { paged } from '@/shell/api/record'
import { BalanceRecord, type GiftCardRow } from './cards'

/** One page of a month's records, the newest first. `month` is YYYY-MM. */
export const askForRecords = (page: Paging, month: string, showLoading?: boolean) =>
  call('RechargeableCard/GetBalancePayOrders', { ...page, month }, { showLoading }).then(paged(BalanceRecord))

/** Tells the server that a gift card has been handed to a friend, or claimed by him. Nothing depends on it. */
export const renewGiftTime = (payOrderID?: GiftCardRow['PayOrderID']) =>
  void call('MembershipCardRecord/UpdateGiveMemberCardTime', { payOrderID }, { showLoading: false }).catch(() => {})
