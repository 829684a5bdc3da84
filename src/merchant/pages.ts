import type { PageRow } from '@/shell/page/navigation'

export const pages: PageRow[] = [
  { path: 'communityPage/mine/attestationS/attestationPage', title: '5S站认证' },
  { path: 'communityPage/mine/attestationS/stepPage', title: '5S站认证' },
  { path: 'communityPage/mine/attestationS/resultPage', title: '5S站认证' },
  { path: 'communityPage/mine/store/myStore/redactShop', title: '编辑店铺' },
  { path: 'communityPage/mine/store/myStore/index', title: '我的店铺' },
  { path: 'communityPage/mine/store/myStore/cancelOrder', title: '核销订单' },
  { path: 'communityPage/mine/store/myStore/managePage', title: '店铺管理', pullDown: true },
  { path: 'communityPage/mine/store/myStore/orderPageDetail', title: '订单详情' },
  { path: 'communityPage/mine/store/store', title: '创建店铺' },
  { path: 'communityPage/mine/store/fillwrite/fillwrite', title: '填写资料' },
  { path: 'communityPage/mine/store/proceeds', title: '绑定收款账户' },
  { path: 'communityPage/mine/store/proceed', title: '收款账户设置' },
  { path: 'communityPage/mine/store/audit/audit', title: '公司审核' },
  { path: 'communityPage/mine/store/realname/realname', title: '实名认证' },
]
