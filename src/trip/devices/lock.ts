import { shallowRef } from 'vue'
import { useAction } from '@/shell/page/action'

/** The last command to a lock, and its state. */
export interface Moved {
  open: boolean
  state: 'running' | 'done' | 'failed'
}

/**
 * The texts on the buttons of a lock, by the state of the last command; 'idle' before the first one. `again` answers taps
 * while it runs.
 */
export type LockWords = Record<'open' | 'shut', Record<Moved['state'] | 'idle', string> & { again?: string }>
export const lockWords: LockWords = {
  open: { idle: '开锁', running: '开锁中', done: '开锁成功', failed: '开锁失败' },
  shut: { idle: '关锁', running: '关锁中', done: '关锁成功', failed: '关锁失败' },
}
/** Those of e-bikes on the older pages. */
export const bikeWords: LockWords = {
  open: {
    idle: '开 锁',
    running: '开锁中',
    done: '开锁成功',
    failed: '重新开锁',
    again: '正在开锁，请不要频繁操作',
  },
  shut: {
    idle: '锁 车',
    running: '锁车中',
    done: '锁车成功',
    failed: '重新锁车',
    again: '正在锁车，请不要频繁操作',
  },
}

/** Moves a lock over the network. `send` resolves with false when it sends no command, and throws when that fails. */
export function useLock(send: (open: boolean) => Promise<boolean>) {
  const moved = shallowRef<Moved>()
  const move = useAction(async (open: boolean) => {
    const before = moved.value
    moved.value = { open, state: 'running' }
    try {
      moved.value = (await send(open)) ? { open, state: 'done' } : before
    } catch (error) {
      moved.value = { open, state: 'failed' }
      throw error
    }
  })
  return { moved, move }
}
