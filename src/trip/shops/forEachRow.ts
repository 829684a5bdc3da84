const AT_ONCE = 4

/** Asks something about each row, about a few at a time. */
export async function forEachRow<Row>(rows: Row[], ask: (row: Row, at: number) => Promise<unknown>) {
  const left = rows.entries()
  const work = async () => {
    for (const [at, row] of left) await ask(row, at)
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
}
