import { call } from '@/shell/api/call'
import { flag, list, record } from '@/shell/api/record'
import { ShopCart } from './cart'

const Cart = record({ ProductList: record({ IsDisplayActiveRule: flag, ProductCartResult: list(ShopCart) }) })

export const askForCart = async (showLoading: boolean) =>
  Cart(await call('CartProduct/GetCartProductList', {}, { showLoading }))?.ProductList
