import { call } from '@/shell/api/call'
import { list } from '@/shell/api/record'
import { DeliveryAddress } from './address'

/** Every delivery address of the user, the default one first. */
export const ownAddresses = () => call('AddressBase/GetDeliveryAddressesList', {}).then(list(DeliveryAddress))
