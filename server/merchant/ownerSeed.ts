/*
 * Fills the store `s11` and its nearby shop with an owner and a history of orders from several
 * customers. Customers and owner mostly act through API calls, so the orders pass the same checks
 * as real ones; sending and refusing a refund go to the order model directly. The clock is set
 * back before each group of steps and moves towards the present, so the order of the statements is
 * the order of events. An order has to be bought before it is sent or written off, and sent before
 * it is received and reviewed.
 */
import { WECHAT } from '../../src/mall/payment/methods.ts'
import { type Account, addAccount } from '../core/accounts.ts'
import { turnClockBack } from '../core/clock.ts'
import { addDrawnPaper } from '../core/files.ts'
import { attendedShops, denyRefund, findOrder, type Order, send } from '../mall/orderModel.ts'
import { callsOf, settle } from '../seedCalls.ts'
import { bots } from '../social/people.ts'
import { licence } from './papers.ts'
import { shopsOf } from './shops.ts'
import { type StoreApplication, storeOf } from './storeModel.ts'

/** A store owner with a month of orders, some in every state. */
export function seedOwner() {
  // `applicantSeed.ts` names this phone number as its inviter, so the two have to stay the same.
  const owner = addAccount('13800000001', { UserName: '陈掌柜', hasProfile: true, wechat: 'wechat:陈掌柜' })
  const CompanyName = '义乌市城市特卖仓贸易有限公司'
  const Contractor = '陈志远'
  const BusinessLicense = '91330782MA2E7Q4K3X'
  const BusinessTerm = '2018-03-15 至 2038-03-14'
  // `s11` is the id that `nearbyShops` links to `n41`. With another id the owner would lose the
  // set meals, and the write-offs below would be refused.
  Object.assign(storeOf(owner), {
    AuditStatus: 1,
    ShopId: 's11',
    ShopName: '城市特卖仓',
    ShopType: 2,
    ShopCategory: 211,
    ShopPortraitImageUrl: '/img/shopping-bags.svg',
    ShopFacade: '/img/shopping-bags+wrapped-gift+candle.svg',
    Profits: '8',
    Contractor,
    idCard: '440301198506121233',
    CompanyName,
    BusinessLicense,
    BusinessLicenseImageUrl: addDrawnPaper(licence(CompanyName, BusinessLicense, Contractor, BusinessTerm)),
    BusinessTerm,
    Province: '330000',
    City: '330700',
    Village: '330782',
    Region: '浙江省 金华市 义乌市',
    ShopAddress: '浙江省义乌市商城大道198号',
    ShopLongitude: 120.0874,
    ShopLatitude: 29.3312,
    withdrawalAccountType: 2,
  } satisfies Partial<StoreApplication>)
  // Has to follow the assignment above, because `shopsOf` gives no ids until `AuditStatus` is 1.
  for (const id of shopsOf(owner)) attendedShops.add(id)
  const callAsOwner = callsOf(owner)

  /** A customer, who orders through the same API as the app. */
  function customer(account: Account, receiver: string, areaCode: string, address: string) {
    const call = callsOf(account)
    const { UserPhone: mobilePhone } = account
    // The codes are nested: 440304 lies in city 440300 and province 440000.
    const provinceCode = `${areaCode.slice(0, 2)}0000`
    const cityCode = `${areaCode.slice(0, 4)}00`
    call('AddressBase/AddDeliveryAddress', { receiver, mobilePhone, areaCode, address, provinceCode, cityCode })
    // The id of the new address is read back from the list, taking its first entry.
    const [{ DeliveryId: deliveryId }] = call('AddressBase/GetDeliveryAddressesList')

    const find = (id: string) => findOrder(account, id)
    // Returns all cart lines of the first shop in the cart, not just those added here, so anything
    // left in the cart would be ordered too.
    function toCart(specs: string[]) {
      for (const productSpecsId of specs) call('CartProduct/AddCartProduct', { productSpecsId })
      const [{ ProductCartList }] = call('CartProduct/GetCartProductList').ProductList.ProductCartResult
      return ProductCartList.map(({ CartId }: { CartId: string }) => CartId)
    }
    /** Orders `number` pieces of one spec, or one piece of each of several. */
    function order(specs: string | string[], number = 1, orderRemarks = '') {
      // A single spec is ordered directly with its number. A list goes through the cart, one piece
      // each, and `number` is ignored; callers pass 1 there just to reach the remark.
      const what = typeof specs === 'string' ? { productSpecsId: specs, number } : { cartId: toCart(specs) }
      const remarks = [{ shopId: 's11', orderRemarks }]
      // The API answers with an id, but `send` and `denyRefund` need the order object itself.
      return find(call('Orders/AddOrders', { ...what, deliveryId, remarks }).OrderId)
    }
    // Returns the order, so that `buy` and `book` can hand on a paid one.
    function pay(order: Order) {
      settle(call('Pay/AddPayOutOrder', { ordersId: order.OrdersId, payType: WECHAT }))
      return order
    }
    return {
      order,
      buy: (...what: Parameters<typeof order>) => pay(order(...what)),
      /** Buys a set meal, which the store writes off. */
      book(productId: string, quantity = 1, orderRemarks = '') {
        // A set meal is used at the shop, so it takes a phone number in place of a delivery
        // address.
        const meal = { productId, quantity, orderRemarks, userPhone: mobilePhone }
        return pay(find(call('Orders/AddSetMealOrders', meal).OrderId))
      },
      receive: ({ OrdersId: ordersId }: Order) => call('Orders/ConfirmReceipt', { ordersId }),
      cancel(order: Order, cancelReason: string) {
        call('Orders/CancelOrder', { ordersId: order.OrdersId, cancelReason })
        return order
      },
      // Gives each line of the order the same comment and a score of 5.
      review({ OrdersId: ordersId, ShopId: shopId, lines }: Order, productComment: string) {
        const userProductReviews = lines.map(({ ProductId: productId }) => ({ productId, score: 5, productComment }))
        call('ProductReviews/AddProductReviews', { ordersId, shopId, userProductReviews })
      },
    }
  }
  // Goes through the owner's own action, which accepts nothing but a paid set meal of the owner's
  // shops.
  const writeOff = ({ OrderCode: ordersCode }: Order) => callAsOwner('ApplyShop/CloseOrder', { ordersCode })

  // From here the numbers must keep falling. A step added with a larger number than the one before
  // it would happen before the events it builds on.
  turnClockBack(28)
  // Picks bots by position and skips four of the first eleven. The names and addresses below are
  // paired with these positions, so reordering `bots` would mix up the people.
  const [xiao, , nian, hai, jing, kevin, ran, , , fan, mo] = bots
  const lin = customer(xiao, '林晓晓', '440304', '莲花路36号景华苑3栋802室')
  const su = customer(nian, '苏念', '440305', '南山大道1088号南园枫叶公寓B座1906室')
  const zhou = customer(hai, '周大海', '440106', '体育西路191号中石化大厦27楼')
  const ouyang = customer(jing, '欧阳静', '310104', '武康路99弄5号201室')
  const kai = customer(kevin, '何凯文', '110105', '望京街9号院4号楼2单元1101室')
  const anran = customer(ran, '安然', '330106', '文三路478号华星时代广场A座8层')
  const meng = customer(fan, '孟凡', '440303', '宝安南路2014号振业大厦')
  const zi = customer(mo, '林子墨', '510104', '春熙路西段6号')

  const bag = lin.buy('p75-2')
  const candles = su.book('k41-1')
  turnClockBack(26)
  // Orders are sent in a later step than they are bought, so that the two times differ.
  send(bag)
  writeOff(candles)
  turnClockBack(22)
  lin.receive(bag)
  lin.review(bag, '皮质柔软，容量够大，通勤装电脑刚好。')
  su.review(candles, '老师很耐心，做出来的蜡烛比买的还好看。')
  const tent = meng.buy('p79-1', 1, '周末要用，麻烦尽快发货')
  turnClockBack(19)
  send(tent)
  const guitar = zi.buy('p82-1')
  turnClockBack(15)
  meng.receive(tent)
  meng.review(tent, '三分钟就搭好，下了一夜雨也没漏。')
  zi.cancel(guitar, '买重复了')
  // Cancelled before payment, unlike the guitar above, which had been paid for.
  zhou.cancel(zhou.order('p85-1'), '地址填错了')
  turnClockBack(12)
  const suitcase = ouyang.buy('p78-1', 1, '请帮忙检查一下轮子')
  const pottery = ouyang.book('k41-2')
  // Cancelled by the store and not by the buyer, and without a reason.
  callAsOwner('Shop/Order/OrderCancel', { OrdersId: kai.order('p81-1').OrdersId, CancelReason: '' })
  turnClockBack(10)
  send(suitcase)
  writeOff(pottery)
  const headlamp = anran.buy('p83-1', 2)
  turnClockBack(8)
  send(headlamp)
  turnClockBack(6)
  ouyang.receive(suitcase)
  anran.receive(headlamp)
  const sneakers = zhou.book('k41-6', 2)
  const peaches = lin.buy('p80-2', 1, '送人的，请选大小均匀的')
  turnClockBack(5)
  writeOff(sneakers)
  // `cancel` returns the order, so the refusal of the refund can follow at once.
  denyRefund(lin.cancel(peaches, '临时要出差'), '水果已按您的要求分拣装箱，无法退款')
  turnClockBack(2.5)
  // Three specs in one order, by way of the cart.
  const bats = meng.buy(['p84-1', 'p77-1', 'p83-1'])
  const board = kai.buy('p86-2', 1, '颜色发海浪蓝，别发错啦')
  const shrimps = su.buy('p74-1', 2)
  turnClockBack(1.5)
  // No receipt follows for these three, so they remain on their way.
  for (const order of [bats, board, shrimps]) send(order)
  turnClockBack(1)
  anran.cancel(anran.buy('p77-2'), '度数选错了')
  zi.book('k41-3', 1, '孩子五岁，第一次做饼干')
  turnClockBack(0.6)
  // The paid orders from here on are neither sent nor written off, which leaves the owner
  // something to do. The one that `kai` cancels is the exception.
  zhou.buy('p73-1', 2)
  ouyang.buy('p71-1', 1, '请放礼盒，不要价签')
  lin.book('k41-4', 2, '周六下午三点到店')
  turnClockBack(0.3)
  kai.cancel(kai.buy('p88-1', 3), '买多了')
  su.buy('p89-2', 4)
  anran.book('k41-5')
  turnClockBack(0.05)
  meng.buy(['p85-2', 'p80-1', 'p72-1', 'p88-1', 'p76-1'], 1, '都要熟一点的')
  zi.buy('p76-1')
  turnClockBack(0.004)
  // Uses `order` instead of `buy`, so these last two stay unpaid.
  lin.order('p78-2')
  zhou.order('p80-1', 2)
  // Takes the shift off the clock again; without this, whatever runs next would still get times in
  // the past.
  turnClockBack(0)
}
