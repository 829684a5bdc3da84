import { expect, it } from 'vitest'
import { stateKind } from './stateKind'

it.each([
  ['act', ['待付款', '待支付', '未支付']],
  ['wait', ['充值中', '出票中', '退票审核中', '司机已接单', '正在呼叫']],
  ['done', ['充值成功', '已出票', '已出行', '已完成']],
  ['closed', ['已关闭', '已取消', '已退票', '支付失败']],
])('%s is the next move after %j', (kind, names) => expect([...new Set(names.map(stateKind))]).toEqual([kind]))
