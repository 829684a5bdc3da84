/** What questions are about, by the numbers that the rental side lists them under. Complaints count the same topics from 1. */
export const topics = [
  { text: '账号问题', typeId: 1 },
  { text: '订单问题', typeId: 2 },
  { text: '充电宝', typeId: 3 },
  { text: '出行服务', typeId: 4 },
  { text: '其他问题', typeId: 15 },
]
