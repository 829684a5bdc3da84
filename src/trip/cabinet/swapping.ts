import { computed, type Ref, shallowRef } from 'vue'
import { Failed, orNothing, Refused } from '@/shell/api/errors'
import { afterRefusal } from '@/shell/api/refused'
import { during, notice } from '@/shell/page/dialogs'
import { openPages } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'
import { rentals } from '@/shell/rental/rentals'
import { useTrips } from '@/shell/rental/riderSession'
import { tripCommand } from '@/shell/rental/tripCall'
import { backTo } from '../backTo'
import { changeBattery } from '../devices/device'
import { phonePoint } from '../place'
import { askDoor, type Door, openEmptyDoor, RETURN, TAKE, unlockDoor } from './cabinet'
import { type ChosenBattery, keepSwap, keptSwap, refusalOf, stepOf, type Swap } from './swap'

/** What the page knows: the battery that the rider rents, and the shop and doors of the cabinet. */
interface Known {
  own: Ref<string>
  shopId: Ref<string>
  doors: Ref<Door[]>
  loadDoors: () => Promise<unknown>
}

/** Swaps the rider's battery at a cabinet, step by step. It continues where an earlier visit has stopped. */
export function useSwapping(page: Page, cabinet: string, { own, shopId, doors, loadDoors }: Known) {
  const { navigateBack, confirmDialog, alertDialog } = page
  const trips = useTrips()
  const swap = shallowRef(keptSwap())
  function keep(next?: Swap) {
    swap.value = next
    keepSwap(next)
  }
  const step = computed(() => stepOf(swap.value, own.value, cabinet, doors.value))

  /** Each opened door is recorded with the location of the phone, in the background. */
  let address = ''
  phonePoint().then(
    ({ longitude, latitude }) => (address = `${longitude},${latitude}`),
    () => {},
  )
  const record = (info: string) =>
    tripCommand('/deviceUp/upDevice', {
      address,
      deviceNo: cabinet,
      info,
      state: 1,
      uid: trips.userInfo.id,
      userType: 1,
    }).catch(error => {
      if (!(error instanceof Failed)) throw error
      notice(error.message)
    })

  /** A door that was opened for him on an earlier visit may be shut by now, with somebody else's battery behind it. */
  async function lookAgain() {
    const door = await askDoor(cabinet, swap.value!.door!, RETURN).catch(() => undefined)
    if (!door || door.isOpen) return
    await loadDoors()
    // with his own battery behind it he has returned that
    if (step.value === 'return') keep()
  }

  /** The door that an earlier command has opened although its answer got lost. */
  async function findOpenDoor() {
    const empty = doors.value.filter(door => !door.batteryPower)
    const states = await Promise.all(
      empty.map(({ lockNumber }) => askDoor(cabinet, lockNumber, RETURN).catch(orNothing)),
    )
    return empty.find((_, at) => states[at]?.isOpen)?.lockNumber
  }

  async function openForReturn() {
    const begun = { old: own.value, cabinet }
    const isInDoubt = swap.value?.old === own.value && swap.value.cabinet === cabinet
    if (isInDoubt) await loadDoors()
    // his battery is already behind the door whose opening wasn't reported
    if (step.value === 'choose') return
    let door = isInDoubt ? await findOpenDoor() : undefined
    if (!door) {
      keep(begun)
      const opened = await openEmptyDoor(cabinet, trips.userInfo.id).catch(error => {
        if (!(error instanceof Refused)) return
        keep()
        throw error
      })
      door = opened || (await findOpenDoor())
    }
    if (!door) return notice('仓门没有打开，请再试一次')
    keep({ ...begun, door })
    void record(door)
  }

  async function checkReturn(): Promise<unknown> {
    const { door, ...begun } = swap.value!
    const { isOpen, isFull } = await askDoor(cabinet, door!, RETURN)
    if (isOpen) return (await alertDialog('还有未关闭的仓门，请将电池放入仓门中并关好仓门！', '提示')) && checkReturn()
    if (!isFull) {
      const content = '检测到您这边并未归还电池，请返回重新操作！'
      if (await confirmDialog({ title: '提示', content, confirmText: '重新归还', cancelText: '返回' }))
        return reopen(door!)
      keep()
      return navigateBack()
    }
    keep({ ...begun, isReturned: true })
    notice('请点击可借标识仓门！')
    await loadDoors()
  }

  async function reopen(door: string) {
    const opened = await during('开门中', () => unlockDoor(cabinet, door, trips.userInfo.id))
    keep({ ...swap.value!, door: opened })
    const content = '请取出该未识别的电池并关门，重新尝试换电或者到门店更换'
    if (await confirmDialog({ content, confirmText: '确认取出', showCancel: false })) await checkReturn()
  }

  /** The cabinet decides whether he gets a battery, also before he has returned his own. */
  async function take(tapped: Door) {
    // an open door comes first
    if (step.value === 'return' || step.value === 'take') return
    const reason = refusalOf(tapped, own.value)
    if (reason) return notice(reason)
    const { lockNumber: door, batteryNumber: battery } = tapped
    const content = `您将进行换电操作，确定更换电池为设备<${cabinet}>的${door}号门中的电池吗？`
    if (!(await confirmDialog({ title: '提示', content, confirmText: '打开仓门', cancelText: '重新选择' }))) return
    const before = swap.value
    const begun = before?.old === own.value ? before : { old: own.value }
    keep({ ...begun, chosen: { battery, cabinet, shop: shopId.value, door } })
    try {
      await during('开启柜门中', () => unlockDoor(cabinet, door, trips.userInfo.id))
    } catch (error) {
      // when the answer is lost, the door tells whether it has opened
      if (!(error instanceof Refused)) return checkTake()
      keep(before)
      throw error
    }
    void record(door)
  }

  async function checkTake(): Promise<unknown> {
    const { chosen, ...begun } = swap.value!
    const { isOpen, isFull } = await askDoor(chosen!.cabinet, chosen!.door, TAKE)
    if (isOpen) return (await alertDialog('还有未关闭的仓门，请将电池取出并关好仓门！', '提示')) && checkTake()
    if (!isFull) return change(chosen!)
    keep(begun.cabinet ? begun : undefined)
    await alertDialog('电池未取出，请重新选择可借电池仓门，开门取出电池！', '提示')
    await loadDoors()
  }

  async function change(chosen: ChosenBattery) {
    await during('更换中', () => changeBattery(chosen.battery, chosen.shop)).catch(
      afterRefusal(() => keep({ ...swap.value!, chosen: { ...chosen, isRefused: true } })),
    )
    own.value = chosen.battery
    await finish()
  }

  async function finish() {
    keepSwap()
    // the stored state is that of the old battery's lock
    trips.setmarkbluenum(0)
    await alertDialog('换电成功，点击确定后查看当前电池信息！', '温馨提示')
    const [newer, older] = [rentals.newer.pages.battery, rentals.older.pages.battery]
    await backTo(page, openPages.some(({ row }) => row.path === older) ? older : newer)
  }

  /** What the rider has to do in each step, and the button that continues. */
  const guides = {
    begin: {
      text: '请点击开始换电进行换电操作！',
      next: '开始换电',
      run: () => during('开启柜门中', openForReturn),
    },
    return: {
      text: '仓门已开启，请将电池放至开启的柜门中，放好后请关好仓门并点击下一步',
      next: '下一步',
      run: checkReturn,
    },
    choose: { text: '电池归还成功！请在可借电池列表中选择你需要的电池型号，然后点击开门！' },
    take: {
      text: '仓门已开启，请确定电池已取出并将仓门关闭，然后点击下一步继续换电操作！',
      next: '下一步',
      run: checkTake,
    },
    refused: {
      text: '电池更换没有成功，请点击下一步再试一次，或选择其余可借电池！',
      next: '下一步',
      run: checkTake,
    },
    done: { text: '' },
  }
  const guide = computed((): { text: string; next?: string; run?: () => Promise<unknown> } => guides[step.value])
  /** The door that was opened for him here. */
  const openDoor = computed(() => {
    const opened = swap.value?.chosen ?? swap.value
    return guide.value.next && opened?.cabinet === cabinet ? opened.door : undefined
  })
  return { step, guide, openDoor, take, lookAgain, finish }
}
