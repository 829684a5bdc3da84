import { reactive } from 'vue'

/** Loads what belongs to the rows of a page, such as their shops: each once, however many rows need it. */
export function useLookup<Found>(ask: (key: string | number) => Promise<Found | undefined>) {
  const found = reactive<Record<string, Found>>({}) as Record<string, Found | undefined>
  const asked = new Map<string, Promise<void>>()

  async function lookUp(key: string | number) {
    const name = String(key)
    const answer = asked.get(name) ?? ask(key).then(value => void (value && (found[name] = value)))
    asked.set(name, answer)
    try {
      await answer
    } catch (error) {
      // what has failed can be loaded again
      asked.delete(name)
      throw error
    }
  }
  return { found, lookUp }
}
export type Lookup<Found> = ReturnType<typeof useLookup<Found>>
