import { PhoneError } from './phoneError'
import { isPhone, systemInfo } from './runtime'
import { standIn } from './standIn'

/** A device nearby that takes and sends bytes. */
export interface Peripheral {
  name: string
  write: (bytes: number[]) => Promise<void>
  disconnect: () => Promise<void>
}

interface Search {
  /** Whether a device is the wanted one, by its name. */
  isIt: (name: string) => boolean
  /** What the ids hold under which it takes bytes, such as "fee0". */
  service: string
  characteristic: string
  /** Receives what the device sends. */
  hear: (bytes: number[]) => void
  /** The scan ends when this returns false. */
  isWanted: () => boolean
  /** What a browser offers in place of a device. */
  simulated: { name: string; service: string; characteristic: string; answer: (bytes: number[]) => number[][] }
}

const LONGEST = 30000

/**
 * Finds a device by Bluetooth and connects to it. Rejects with the reason 'refused', 'off' or 'noLocation', with
 * 'unavailable' when it isn't near enough to be found and connected, and with 'failed' when it hasn't got what is asked
 * for.
 */
export const findPeripheral = (search: Search) => (isPhone ? findOnPhone(search) : simulate(search))

async function findOnPhone({ isIt, service, characteristic, hear, isWanted }: Search): Promise<Peripheral> {
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  try {
    await BleClient.initialize({ androidNeverForLocation: true })
  } catch (error) {
    throw new PhoneError('refused', String(error))
  }
  if (!(await BleClient.isEnabled())) throw new PhoneError('off')

  // up to Android 11 scanning needs the location permission, and location switched on
  const [, android] = /^Android (\d+)/.exec((await systemInfo()).system) ?? []
  if (Number(android) < 12 && !(await BleClient.isLocationEnabled())) throw new PhoneError('noLocation')

  let stop = () => {}
  const found = new Promise<{ id: string; name: string }>((resolve, reject) => {
    const end = setTimeout(() => reject(new PhoneError('unavailable')), LONGEST)
    const watch = setInterval(() => isWanted() || reject(new PhoneError('cancelled')), 500)
    stop = () => {
      clearTimeout(end)
      clearInterval(watch)
    }
    // some phones leave the name out unless they may tell of a device again
    BleClient.requestLEScan({ allowDuplicates: true }, ({ localName, device }) => {
      const name = localName ?? device.name ?? ''
      if (isIt(name)) resolve({ id: device.deviceId, name })
    }).catch(error => reject(new PhoneError('unavailable', String(error))))
  })
  const { id, name } = await found.finally(() => {
    stop()
    void BleClient.stopLEScan().catch(() => {})
  })

  const disconnect = () => BleClient.disconnect(id).catch(() => {})
  try {
    await BleClient.connect(id)
    const own = (await BleClient.getServices(id)).find(({ uuid }) => uuid.includes(service))
    const place = own?.characteristics.find(({ uuid }) => uuid.includes(characteristic))
    if (!own || !place) throw new PhoneError('failed', 'no service')
    await BleClient.startNotifications(id, own.uuid, place.uuid, value =>
      hear([...new Uint8Array(value.buffer, value.byteOffset, value.byteLength)]),
    )
    // it takes what it offers alone
    const write = place.properties.write ? BleClient.write : BleClient.writeWithoutResponse
    return {
      name,
      disconnect,
      write: bytes => write.call(BleClient, id, own.uuid, place.uuid, new DataView(new Uint8Array(bytes).buffer)),
    }
  } catch (error) {
    await disconnect()
    throw error instanceof PhoneError ? error : new PhoneError('unavailable', String(error))
  }
}

async function simulate({ isIt, service, characteristic, hear, simulated }: Search): Promise<Peripheral> {
  const { value } = await standIn({
    title: '蓝牙',
    text: '这里代替手机的蓝牙，请选择搜索结果',
    options: [
      { text: `找到 ${simulated.name}`, value: 'found' },
      { text: '附近没有设备', value: 'unavailable' },
      { text: '蓝牙没有打开', value: 'off' },
      { text: '不允许使用蓝牙', value: 'refused' },
    ],
  })
  if (value !== 'found') throw new PhoneError((value as PhoneError['reason']) ?? 'cancelled')
  if (!isIt(simulated.name)) throw new PhoneError('unavailable')
  if (!simulated.service.includes(service) || !simulated.characteristic.includes(characteristic))
    throw new PhoneError('failed', 'no service')
  return {
    name: simulated.name,
    disconnect: async () => {},
    async write(bytes) {
      for (const reply of simulated.answer(bytes)) setTimeout(() => hear(reply), 50)
    },
  }
}
