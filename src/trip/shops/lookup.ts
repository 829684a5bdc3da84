import { reactive } from 'vue'

/** Looks up what belongs to the rows of a page, such as their shops: each once, however many rows name it. */
export function useLookup<Found>(ask: (key: string | number) => Promise<Found | null | undefined>) {
  const found = reactive<Record<string, Found>>({}) as Record<string, Found | undefined>
  const asked = new Map<string, Promise<void>>()

  async function lookUp(key: string | number) {
    const name = String(key)
    const answer = asked.get(name) ?? ask(key).then(value => void (value && (found[name] = value)))
    asked.set(name, answer)
    try {
      await answer
    } catch (error) {
      // what got lost can be asked for again
      asked.delete(name)
      throw error
    }
  }
  return { found, lookUp }
}
export type Lookup<Found> = ReturnType<typeof useLookup<Found>>
