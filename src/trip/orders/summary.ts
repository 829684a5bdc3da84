import { type OrderSummary, periods } from '../packages/packages'

/** Parses an order that was passed in the query. Undefined when there is none, as at a typed address. */
export function readSummary<Of extends OrderSummary>(text = ''): Of | undefined {
  try {
    const order: Of = JSON.parse(text)
    return order?.meal && periods[order.currentMeal] ? order : undefined
  } catch {
    return undefined
  }
}

export const captionOf = ({ mealName, currentMeal }: OrderSummary) => `${mealName}(${periods[currentMeal].name})`
