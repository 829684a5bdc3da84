import type { Component } from 'vue'
import BankCardFill from '~icons/mingcute/bank-card-fill'
import GiftFill from '~icons/mingcute/gift-fill'
import LeafFill from '~icons/mingcute/leaf-fill'
import LocationFill from '~icons/mingcute/location-fill'
import MedalFill from '~icons/mingcute/medal-fill'
import Qrcode2Fill from '~icons/mingcute/qrcode-2-fill'
import QuillPenFill from '~icons/mingcute/quill-pen-fill'
import SafetyCertificateFill from '~icons/mingcute/safety-certificate-fill'
import StoreFill from '~icons/mingcute/store-fill'
import UserAdd2Fill from '~icons/mingcute/user-add-2-fill'
import { paths } from '@/shell/page/paths'
import type { Me } from './me'

export interface Entry {
  text: string
  icon: Component
  color: string
  /** The page to open, or an action of the tab itself. */
  path?: string
  action?: 'invite' | 'contract' | 'station'
}

export interface Switches {
  /** True while bank cards are switched off. */
  IsEnable: boolean
  /** Where withdrawals are signed for, '' when there is nothing to sign. */
  scontractUrl: string
  isCarbonIntegral: boolean
}

/** The entries that are open to this user, in their order. */
export function gridEntries({ ShopNumber }: Partial<Me>, { IsEnable, scontractUrl, isCarbonIntegral }: Switches) {
  const entries: (Entry | false)[] = [
    { text: '邀请好礼', icon: GiftFill, color: '#ff5c4d', path: 'navPage/codePage/qRcode' },
    { text: '我的邀请码', icon: Qrcode2Fill, color: '#2d6cdf', action: 'invite' },
    isCarbonIntegral && {
      text: '碳积分',
      icon: LeafFill,
      color: '#22b573',
      path: 'navPage/minPage/carbon',
    },
    { text: '推荐官', icon: MedalFill, color: '#f59a23', path: paths.partner },
    { text: '地址', icon: LocationFill, color: '#f0607c', path: 'communityPage/mine/address/address' },
    // undefined until the user's record is loaded
    ShopNumber === 0 && {
      text: '创建店铺',
      icon: StoreFill,
      color: '#8a63f2',
      path: 'communityPage/mine/store/store',
    },
    ShopNumber === 1 && {
      text: '我的店铺',
      icon: StoreFill,
      color: '#8a63f2',
      path: 'communityPage/mine/store/myStore/index',
    },
    !IsEnable && {
      text: '银行卡',
      icon: BankCardFill,
      color: '#2d6cdf',
      path: 'shopPage/withdraw/cashAccount',
    },
    !!scontractUrl && { text: '电子签约', icon: QuillPenFill, color: '#12a5a5', action: 'contract' },
    {
      text: '邀请商家入驻',
      icon: UserAdd2Fill,
      color: '#f59a23',
      path: 'shopPage/homechildren/inviteenter',
    },
    { text: '5S站认证', icon: SafetyCertificateFill, color: '#22b573', action: 'station' },
  ]
  return entries.filter(entry => entry !== false)
}

/** The page for each state of a station certification. */
export const stationPages: Record<string, string | undefined> = {
  '-1': 'communityPage/mine/attestationS/attestationPage',
  0: 'communityPage/mine/attestationS/stepPage',
  1: 'communityPage/mine/attestationS/resultPage?tyles=1',
  2: 'communityPage/mine/attestationS/resultPage?tyles=2',
}
