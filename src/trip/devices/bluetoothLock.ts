import { findPeripheral, type Peripheral } from '@/platform/bluetooth'
import { PhoneError } from '@/platform/phoneError'
import { orNotice } from '@/shell/api/refused'
import { during, notice } from '@/shell/page/dialogs'
import { tripCommand } from '@/shell/rental/tripCall'
import { LOCK_CODE } from '@/shell/settings'
import { idOf, isDetail, isLockOf, maker, pairFrame, readFrames, simulatedLock, switchFrame, toHex } from './lockFrames'

/** How a battery's lock was last moved by this phone, as stored here. */
export const OPENED = 1
export const CLOSED = 2

const failures: Partial<Record<PhoneError['reason'], string>> = {
  refused: '请允许使用蓝牙后再试',
  off: '查看手机蓝牙是否打开',
  noLocation: '请打开手机的定位服务后再试',
  unavailable: '没有找到电池，请靠近电池后再试',
  failed: '当前所绑定设备没有服务',
}
const REPLIES = 2
const ANSWERING = 3000
const sleep = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Moves the lock of a battery by Bluetooth, where the network doesn't reach it. Resolves whether it moved. After it has
 * opened, what the battery reports is passed on to the rental side.
 */
export async function moveLock(battery: string, open: boolean, isWanted: () => boolean): Promise<boolean> {
  const details: number[][] = []
  let lock: Peripheral
  const search = {
    isIt: (name: string) => isLockOf(name, battery),
    service: maker.service,
    characteristic: maker.characteristic,
    isWanted,
    simulated: simulatedLock(battery),
    hear: (reply: number[]) => isDetail(reply) && details.push(reply),
  }
  try {
    lock = await during('正在搜索', () => findPeripheral(search))
  } catch (error) {
    notice(failures[(error as PhoneError).reason])
    return false
  }
  const id = idOf(lock.name)
  const write = async (bytes: number[], failure: string) => {
    try {
      await lock.write(bytes)
      return true
    } catch {
      notice(failure)
      return false
    }
  }
  async function move() {
    notice('正在配对')
    if (!(await write(pairFrame(id, LOCK_CODE), '配对失败'))) return false
    notice('配对成功')
    const word = open ? '开锁' : '关锁'
    if (!(await write(switchFrame(id, open), `${word}失败！`))) return false
    notice(`${word}成功！`)
    return true
  }
  /** Reports to the rental side. */
  async function report() {
    const recorded = tripCommand('/Parsing/switchRecord', { battery, type: open ? 1 : 2 })
      .catch(orNotice())
      // the lock has moved all the same
      .catch(() => {})
    if (open) {
      for (const frame of readFrames(id)) await write(frame, '获取失败')
      await sleep(ANSWERING)
    }
    await lock.disconnect()
    await recorded
    if (details.length >= REPLIES) await tripCommand('/Parsing/firstParameter', { bytes: toHex(details[0]) })
  }
  const hasMoved = await move()
  // in the background
  if (hasMoved) void report().catch(() => {})
  else await lock.disconnect()
  return hasMoved
}
