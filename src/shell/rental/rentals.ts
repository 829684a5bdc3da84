/**
 * The two generations of the rental pages. They share the rider, his money and his device, but have different pages and
 * endpoints. Equivalent ones have the same name here.
 */
export const rentals = {
  newer: {
    pages: {
      home: 'trip/pages/index/index',
      me: 'trip/pages/mine/mine',
      nearShops: 'trip/pages/nearByShop/nearByShop',
      /** Opened after scanning the code of a shop. */
      shop: 'trip/pages/shop_copy/shop_copy',
      rentBike: 'trip/pages/rentCarMeal/rentCarMeal',
      rentBattery: 'trip/pages/rentBatteryMeal/rentBatteryMeal',
      bike: 'trip/pages/MyNewCar/MyNewCar',
      battery: 'trip/pages/MyNewBattery/MyNewBattery',
      frozenBike: 'trip/pages/MyNewCar/MyNewCar',
      frozenBattery: 'trip/pages/MyNewBattery/MyNewBattery',
      linkVehicle: 'trip/pages/addCar/addCar',
      orders: 'trip/pages/travelOrder/travelOrder',
      wallet: 'trip/pages/WalletService/WalletService',
      topUp: 'trip/pages/RedeemVoucher/RedeemVoucher',
      topUps: 'trip/pages/RechargeRecord/RechargeRecord',
      withdraw: 'trip/pages/withdrawal/withdrawal',
      withdrawals: 'trip/pages/WithdrawalsRecord/WithdrawalsRecord',
      settlement: 'trip/pages/SettlementSet/SettlementSet',
      cards: 'trip/pages/card-service/card-service',
      help: 'trip/pages/CommonProblem/CommonProblem',
    },
    calls: {
      orders: '/MealOrderController/OrderList',
      cancel: '/MealOrderController/DeleteOrder',
      /** What the device in use has cost so far, and the deposit held for it. */
      cost: '/MealOrderController/Prepaid',
      linkVehicle: '/MealOrderController/orderBindDevice',
    },
  },
  older: {
    pages: {
      home: 'navPage/tripPage/index',
      me: 'navPage/tripPage/mine',
      nearShops: 'navPage/tripPage/areaChose',
      shop: 'navPage/tripPage/shop',
      rentBike: 'navPage/tripPage/rentCar',
      rentBattery: 'navPage/tripPage/rentBattery',
      bike: 'navPage/tripPage/myCarList',
      battery: 'navPage/tripPage/myBattery',
      frozenBike: 'navPage/tripPage/myEquipment',
      frozenBattery: 'navPage/tripPage/myPower',
      linkVehicle: 'navPage/tripPage/addCar',
      orders: 'navPage/tripPage/travelOrder',
      wallet: 'navPage/tripPage/walletService',
      topUp: 'navPage/tripPage/redeemVoucher',
      topUps: 'navPage/tripPage/rechargeRecord',
      withdraw: 'navPage/tripPage/withdrawal',
      withdrawals: 'navPage/tripPage/withdrawalsRecord',
      settlement: 'navPage/tripPage/settlementSet',
      cards: 'navPage/tripPage/cardBag',
      help: 'navPage/tripPage/commonProblem',
    },
    calls: {
      orders: '/OrderList',
      cancel: '/DeleteOrder',
      cost: '/Prepaid',
      linkVehicle: '/orderBindDevice',
    },
  },
}
export type Rental = (typeof rentals)['newer']

/** The generation that a page belongs to, by its address. */
export const rentalAt = (path: string): Rental => (path.startsWith('navPage/') ? rentals.older : rentals.newer)

/** Ids of newer orders have this prefix. */
export const isNewerOrder = ({ id }: { id: string | number }) => String(id).startsWith('aft')

/** The generation that an order belongs to. */
export const rentalOf = (order: { id: string | number }): Rental =>
  isNewerOrder(order) ? rentals.newer : rentals.older

/** The orders that a generation may show and cancel. The newer one has all, the older one only its own. */
export const ordersFor = <Order extends { id: string | number }>(rental: Rental, orders: Order[]) =>
  rental === rentals.older ? orders.filter(order => !isNewerOrder(order)) : orders
