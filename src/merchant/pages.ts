import type { PageRow } from '@/shell/page/navigation'

export const pages: PageRow[] = [
  {
    path: 'communityPage/mine/attestationS/attestationPage',
    title: '5S站认证',
    screen: () => import('./station/StationFormPage.vue'),
  },
  {
    path: 'communityPage/mine/attestationS/stepPage',
    title: '5S站认证',
    screen: () => import('./station/StationWaitingPage.vue'),
  },
  {
    path: 'communityPage/mine/attestationS/resultPage',
    title: '5S站认证',
    screen: () => import('./station/StationResultPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/redactShop',
    title: '编辑店铺',
    screen: () => import('./store/EditStorePage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/index',
    title: '我的店铺',
    screen: () => import('./store/MyStorePage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/cancelOrder',
    title: '核销订单',
    screen: () => import('./store/WriteOffPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/managePage',
    title: '店铺管理',
    pullDown: true,
    screen: () => import('./store/ManageStorePage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/orderPageDetail',
    title: '订单详情',
    screen: () => import('./store/StoreOrderPage.vue'),
  },
  { path: 'communityPage/mine/store/store', title: '创建店铺', screen: () => import('./opening/OpeningPage.vue') },
  {
    path: 'communityPage/mine/store/fillwrite/fillwrite',
    title: '填写资料',
    screen: () => import('./opening/ApplicationPage.vue'),
  },
  {
    path: 'communityPage/mine/store/proceeds',
    isInner: true,
    title: '绑定收款账户',
    screen: () => import('./payee/PayeeChoicePage.vue'),
  },
  {
    path: 'communityPage/mine/store/proceed',
    isInner: true,
    title: '收款账户设置',
    screen: () => import('./payee/PayeeSettingsPage.vue'),
  },
  { path: 'communityPage/mine/store/audit/audit', title: '公司审核', screen: () => import('./opening/AuditPage.vue') },
  {
    path: 'communityPage/mine/store/realname/realname',
    title: '实名认证',
    screen: () => import('./opening/RealNamePage.vue'),
  },
]
