import { hasSpecial, isMobile } from '../../src/shell/text/checks.ts'
import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, perUser } from '../core/accounts.ts'
import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { later, now, orderCode, stamp } from '../core/clock.ts'
import { businesses } from '../core/payments.ts'
import { PointKind, promisePoints } from '../core/points.ts'

const MINUTE = 60000
/** An unpaid order lives this long; a paid one arrives as soon as this. */
const PAYABLE = 30 * MINUTE
const ARRIVING = MINUTE / 4

const PHONE = 1
const FUEL = 2
const WATER = 3
const ELECTRICITY = 4
const GAS = 5
const BALANCE = 4
const paidBy: Record<number, string> = { 1: '微信支付', 2: '支付宝', [BALANCE]: '余额支付' }

/** Money for an account outside: a household's, a phone's or a fuel card's. Sums are in cents. */
interface Order {
  OrderId: string
  OrderCode: string
  /** What it is for, as payments know it. */
  business: number
  ElifeItemName: string
  /** What arrives there, and what is paid for it. */
  worth: number
  toPay: number
  RechargeAccount: string
  /** Whose fuel card it is. */
  GasCardName?: string
  GasCardTel?: string
  created: number
  state: '待付款' | '充值中' | '充值成功' | '已关闭'
  PayMethodName: string
  /** What is changed outside once it is paid. */
  arrive?: () => void
}
/** The newest first. */
const orders = perUser((): Order[] => [])

type NewOrder = Omit<Order, 'OrderId' | 'OrderCode' | 'created' | 'state' | 'PayMethodName'>

function addOrder(account: Account, given: NewOrder) {
  const created = now()
  const OrderCode = orderCode(created)
  const OrderId = `e${OrderCode}${orders(account).length}`
  const order: Order = { ...given, OrderId, OrderCode, created, state: '待付款', PayMethodName: '' }
  orders(account).unshift(order)
  later(PAYABLE, () => {
    if (order.state === '待付款') order.state = '已关闭'
  })
  return { OrderId, PaymentMoney: yuan(order.toPay) }
}

const findOrder = (call: SignedInCall, kinds: number[]) =>
  orders(call.user).find(({ OrderId, business }) => OrderId === call.text('orderId') && kinds.includes(business)) ??
  refuse('订单不存在')

for (const business of [PHONE, FUEL, WATER, ELECTRICITY, GAS])
  businesses.set(business, call => {
    const order = findOrder(call, [business])
    const checkUnpaid = () => {
      if (order.state !== '待付款') refuse(order.state === '已关闭' ? '订单超时已关闭，请重新下单' : '该订单已支付')
    }
    checkUnpaid()
    const method = call.number('payType')
    return {
      amount: order.toPay,
      title: order.ElifeItemName,
      settle() {
        checkUnpaid()
        order.state = '充值中'
        order.PayMethodName = paidBy[method]
        order.arrive?.()
        // a bill that the stored-value card pays earns a point for each yuan
        if (method === BALANCE && business >= WATER)
          promisePoints(call.user, Math.floor(yuan(order.toPay)), PointKind.PURCHASE)
        later(ARRIVING, () => (order.state = '充值成功'))
      },
    }
  })

/** The handlers that every kind has for its orders. Orders that weren't paid in time aren't listed. */
const records = (name: string, kinds: number[]): Controller => ({
  [`${name}/GetAccountRecord`]: signedIn(call => {
    const wanted = call.has('waterCoalType') ? [supplyOf(call).business] : kinds
    const accounts = orders(call.user)
      .filter(order => order.PayMethodName && wanted.includes(order.business))
      .map(({ RechargeAccount: AccountNumber, GasCardName, GasCardTel }) => ({
        AccountNumber,
        GasCardName,
        GasCardTel,
      }))
    const numbers = accounts.map(({ AccountNumber }) => AccountNumber)
    return { AccountList: accounts.filter(({ AccountNumber }, index) => numbers.indexOf(AccountNumber) === index) }
  }),
  [`${name}/OrderList`]: signedIn(call => {
    const kind = call.number('orderType')
    const rows = orders(call.user)
      .filter(({ business, state }) => state !== '已关闭' && (kind ? [kind] : kinds).includes(business))
      .filter(({ created }) => stamp(created).startsWith(call.text('month')))
      .map(({ OrderId, business, ElifeItemName, RechargeAccount, toPay, created, state: OrderStatusName }) => ({
        OrderId,
        ElifeItemName,
        RechargeAccount,
        OrderStatusName,
        CreationTime: stamp(created),
        // a bill has no item with a price, and a top-up tells no other one
        [business < WATER ? 'ElifeItemPrice' : 'AmountTotal']: yuan(toPay),
      }))
    return paged(rows, call)
  }),
  [`${name}/GetOrder`]: signedIn(call => {
    const { OrderCode, ElifeItemName, RechargeAccount, PayMethodName, ...order } = findOrder(call, kinds)
    return {
      OrderCode,
      RechargeAccount,
      PayMethodName,
      ProductDescription: ElifeItemName,
      AmountTotal: yuan(order.toPay),
      RechargeAmount: `${yuan(order.worth)}元`,
      OrderStatusName: order.state,
      CreationTime: stamp(order.created),
    }
  }),
})

const withGas = '北京,上海,广州,深圳,天津,重庆,兰州,成都,杭州,武汉,西安,南京,苏州,长沙,东莞,佛山'.split(',')

/** Electricity, water and gas: the companies in a city, and the largest payment in yuan. */
const supplies = [
  {
    WaterCoalType: 3,
    business: ELECTRICITY,
    title: '电费',
    most: 2000,
    companies: (city: string) => [`${city}供电局`, ...(city === '深圳' ? ['前海蛇口供电公司'] : [])],
  },
  {
    WaterCoalType: 2,
    business: WATER,
    title: '水费',
    most: 500,
    companies: (city: string) => [`${city}水务集团`, ...(city === '深圳' ? ['深圳龙岗水务', '深圳宝安水务'] : [])],
  },
  {
    WaterCoalType: 1,
    business: GAS,
    title: '燃气费',
    most: 1000,
    // it comes by pipe only to the large cities
    companies: (city: string) => (withGas.includes(city) ? [`${city}燃气集团`] : []),
  },
]
const supplyOf = (call: Call) =>
  supplies.find(({ WaterCoalType }) => WaterCoalType === call.number('waterCoalType')) ?? refuse('缴费类型有误')

const companiesOf = ({ WaterCoalType, companies }: (typeof supplies)[number], city: string) =>
  companies(city).map((CompanyName, index) => ({
    CompanyItemId: `${city}-${WaterCoalType}-${index + 1}`,
    CompanyName,
  }))

/** What has been paid for a household, in cents. Before that, those with an even number owe something. */
const paidFor = new Map<string, number>()
function debtOf(title: string, household: string) {
  const debt = Number(household) % 2 ? 0 : cents(20 + Number(household.slice(-2)) / 2)
  return Math.max(0, debt - (paidFor.get(`${title} ${household}`) ?? 0))
}

function readBill(call: Call) {
  const supply = supplyOf(call)
  const company =
    companiesOf(supply, call.text('city')).find(({ CompanyItemId }) => CompanyItemId === call.text('companyItemId')) ??
    refuse('缴费单位不存在，请重新选择')
  const household = call.text('account')
  if (!/^\d{8,13}$/.test(household)) refuse('户号不存在，请核对后重新输入')
  return { supply, company, household, debt: debtOf(supply.title, household), most: cents(supply.most) }
}

const utilities: Controller = {
  'WaterCoal/Init': signedIn(call => {
    const city = call.text('city')
    return supplies.map(supply => {
      const CompanyItems = city ? companiesOf(supply, city) : []
      return { WaterCoalType: supply.WaterCoalType, Enable: !!CompanyItems.length, CompanyItems }
    })
  }),
  'WaterCoal/GetPayInfo': signedIn(call => {
    const { debt, most } = readBill(call)
    return { MaxPayAmount: yuan(most), MinPayAmount: yuan(debt), IsBills: debt > 0 }
  }),
  'WaterCoal/Recharge': signedIn(call => {
    const { supply, company, household, debt, most } = readBill(call)
    const toPay = cents(call.text('amount'))
    if (!(toPay > 0)) refuse('请输入缴费金额')
    if (toPay < debt || toPay > most) refuse('缴费金额超出范围，请重新输入')
    return addOrder(call.user, {
      business: supply.business,
      toPay,
      worth: toPay,
      RechargeAccount: household,
      ElifeItemName: company.CompanyName + supply.title,
      arrive() {
        const key = `${supply.title} ${household}`
        paidFor.set(key, (paidFor.get(key) ?? 0) + toPay)
      },
    })
  }),
}

/** Each carrier with its numbers and what it takes for 100 yuan of credit. */
const carriers: [name: string, numbers: RegExp, price: number][] = [
  ['移动', /^1(3[4-9]|4[78]|5[0-27-9]|7[28]|8[2-478]|9[578])/, 99.8],
  ['联通', /^1(3[0-2]|4[56]|5[56]|66|7[56]|8[56]|96)/, 99.5],
  ['电信', /^1(33|49|53|7[347]|8[019]|9[0139])/, 99],
]
const places = ['广东 深圳', '广东 广州', '甘肃 兰州', '北京 北京', '上海 上海', '四川 成都', '浙江 杭州']
const credits = [10, 20, 30, 50, 100, 200, 300, 500]

const phoneItems = (price = 100) =>
  credits.map(credit => ({
    ItemId: `phone-${credit}`,
    ItemName: `${credit}元话费`,
    ItemPrice: yuan(Math.round(credit * price)),
  }))

function readPhone(call: Call) {
  const mobile = call.text('mobile')
  if (!isMobile(mobile)) refuse('请输入正确格式的手机号')
  const [Operator, , price] = carriers.find(([, numbers]) => numbers.test(mobile)) ?? refuse('暂不支持该号段充值')
  const [Province, City] = places[Number(mobile.slice(3, 7)) % places.length].split(' ')
  return { mobile, Province, City, Operator, MobileRechargeItems: phoneItems(price) }
}

const phones: Controller = {
  'MobileRecharge/PhoneArea': signedIn(readPhone),
  'MobileRecharge/GetItemList': signedIn(() => phoneItems()),
  'MobileRecharge/Recharge': signedIn(call => {
    const { mobile, Operator, MobileRechargeItems } = readPhone(call)
    const index = MobileRechargeItems.findIndex(({ ItemId }) => ItemId === call.text('itemId'))
    const { ItemName, ItemPrice } = MobileRechargeItems[index] ?? refuse('该面额已下架，请重新选择')
    return addOrder(call.user, {
      business: PHONE,
      RechargeAccount: mobile,
      ElifeItemName: `${Operator}${ItemName}`,
      worth: cents(credits[index]),
      toPay: cents(ItemPrice),
    })
  }),
}

/** Fuel by the card's company: 1 has cards of its own numbers, those of 2 begin with a 9. */
const fuelItems: Record<number, { ItemId: string; ItemName: string; ItemPrice: number }[]> = Object.fromEntries(
  [
    [1, 0.99],
    [2, 0.995],
  ].map(([type, price]) => [
    type,
    [100, 200, 500, 1000, 2000].map(worth => ({
      ItemId: `fuel${type}-${worth}`,
      ItemName: `${worth}元油卡`,
      ItemPrice: yuan(cents(worth * price)),
    })),
  ]),
)

const fuel: Controller = {
  'Gascard/GasCardItemList': signedIn(call => fuelItems[call.number('gasCardType')]),
  'Gascard/Recharge': signedIn(call => {
    const [card, GasCardName, GasCardTel] = ['gasCardNo', 'gasCardName', 'gasCardTel'].map(call.text, call)
    const type = call.number('gasCardType')
    const item = fuelItems[type]?.find(({ ItemId }) => ItemId === call.text('itemId')) ?? refuse('该面额已下架')
    if (!/^\d{19}$/.test(card)) refuse('请输入正确格式的加油卡号')
    if (card.startsWith('9') !== (type === 2)) refuse('该卡不是中石化加油卡，请核对卡号')
    if (!GasCardName || hasSpecial(GasCardName)) refuse('持卡人姓名有误')
    if (!isMobile(GasCardTel)) refuse('请输入正确格式的手机号')
    return addOrder(call.user, {
      business: FUEL,
      RechargeAccount: card,
      GasCardName,
      GasCardTel,
      ElifeItemName: item.ItemName,
      worth: cents(item.ItemId.split('-')[1]),
      toPay: cents(item.ItemPrice),
    })
  }),
}

/** Electricity, water, gas, phone and fuel: accounts, orders and records. */
export const bills: Controller = {
  ...utilities,
  ...phones,
  ...fuel,
  ...records('WaterCoal', [WATER, ELECTRICITY, GAS]),
  ...records('MobileRecharge', [PHONE]),
  ...records('Gascard', [FUEL]),
}
