/**
 * Servers leave things out: a list may be null, a text missing, a number a text. Each kind of record is read through
 * this once, where it arrives, and pages rely on what its type says.
 */
export function complete<T extends object>(
  record: T,
  fields: { numbers?: (keyof T)[]; lists?: (keyof T)[]; texts?: (keyof T)[] },
): T {
  const whole: any = { ...record }
  for (const name of fields.numbers ?? []) whole[name] = Number(record[name] ?? 0) || 0
  for (const name of fields.lists ?? []) whole[name] = listOf(record[name])
  for (const name of fields.texts ?? []) whole[name] = String(record[name] ?? '')
  return whole
}

/** The rows that are there; none when there is no list. */
export const listOf = <Row = any>(value: unknown): Row[] =>
  Array.isArray(value) ? value.filter(row => (row ?? undefined) !== undefined) : []
