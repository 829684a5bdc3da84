import { list } from '@/shell/api/record'
import { RentalShop } from '@/shell/rental/riderSession'
import { tripCall } from '@/shell/rental/tripCall'

const FAILED = '获取周边店铺失败'
/** The shops in a district. */
export const askForShopsIn = (countyCode: string) =>
  tripCall('/merchantShop/selectShopList', { countyCode }, { lost: FAILED, refused: FAILED }).then(list(RentalShop))
