const AT_ONCE = 4

/** Asks something about each row, about a few at a time. */
export async function forEachRow<Row>(rows: Row[], ask: (row: Row) => Promise<unknown>) {
  const left = rows.values()
  const work = async () => {
    for (const row of left) await ask(row)
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
}
