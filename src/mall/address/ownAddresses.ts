import { listOf } from '@/shell/api/answer'
import { granted } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { readAddress, type DeliveryAddress } from './address'

/** Every delivery address of the user, the default one first. */
export async function ownAddresses() {
  const answer = await $request({ url: 'AddressBase/GetDeliveryAddressesList', method: 'POST' })
  return listOf<DeliveryAddress>(granted(answer)).map(readAddress)
}
