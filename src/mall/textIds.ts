import type { DeliveryAddress as Address } from './address/address'
import { ownAddresses as askForAddresses } from './address/ownAddresses'
import { Spec as readAnySpec } from './goods/goods'

// The gift pages of the account still take every id for a text. Once they read records, this file can go.

export type DeliveryAddress = Address & { DeliveryId: string }
export const ownAddresses = askForAddresses as () => Promise<DeliveryAddress[]>

export type Spec = NonNullable<ReturnType<typeof readAnySpec>> & { ProductSpecsId: string }
export const readSpec = (spec: unknown) => readAnySpec(spec) as Spec
