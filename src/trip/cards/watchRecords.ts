import type { TripAnswer } from '@/shell/tripRequest'

/**
 * Looks at a list before a command adds to it. What it answers finds out later whether the command was carried out: by
 * then there's one more record like it.
 */
export async function watchRecords<Row extends { createTime: string }>(
  ask: () => Promise<Row[]>,
  isLike: (row: Row) => boolean,
) {
  const times = async () => (await ask()).filter(isLike).map(({ createTime }) => createTime)
  const before = await times()
  return async (): Promise<TripAnswer | undefined> =>
    (await times()).some(time => !before.includes(time)) ? { ok: true, msg: '', data: null } : undefined
}
