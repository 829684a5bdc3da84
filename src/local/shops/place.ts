/** A shop as an address of the map page describes it. */
interface ShopPlace {
  latitude: number
  longitude: number
  shopName: string
  address: string
  /** In km. */
  distance: number
}

/** Where the map stands when the address names no place. */
const DEFAULT_PLACE = { latitude: 22.5433, longitude: 114.0579 }

/** Reads the JSON text of an address, in which anything may stand. */
export function readPlace(data = ''): ShopPlace {
  let given: Record<string, unknown> = {}
  try {
    given = Object(JSON.parse(data))
  } catch {
    // the default place stands
  }
  const [latitude, longitude] = [Number(given.latitude), Number(given.longitude)]
  const isPlace = Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 && !!(latitude || longitude)
  return {
    ...(isPlace ? { latitude, longitude } : DEFAULT_PLACE),
    shopName: String(given.shopName ?? ''),
    address: String(given.address ?? ''),
    distance: Number(given.distance) || 0,
  }
}
