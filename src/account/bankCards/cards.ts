import { call } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { id, paged, type Read, record, text } from '@/shell/api/record'

export const BankCard = record({
  Id: id,
  BankCardName: text,
  BankCardTypeIdStr: text,
  BankCardNumber: text,
  BankCardIcon: text,
  BankCardBackground: text,
})
export type BankCard = Read<typeof BankCard>

export const askForCards = (page: Paging) =>
  call('UserBankCard/GetUserBankCarkPageList', { ...page, pageRows: page.pageSize }).then(paged(BankCard))
