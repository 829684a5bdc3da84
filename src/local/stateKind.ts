/** The kind of an order's state, by the server's name for it. `act` waits for the user. */
export function stateKind(name: string) {
  if (/待付|待支付|未支付/.test(name)) return 'act'
  if (/取消|关闭|失败|过期|已退/.test(name)) return 'closed'
  return /成功|完成|已出票|已出行|已付|已支付/.test(name) ? 'done' : 'wait'
}
