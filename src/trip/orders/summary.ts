import { periods, type OrderSummary } from '../packages/packages'

/** An order as pages hand it over. Nothing when the address holds none, as after it was typed. */
export function readSummary<Of extends OrderSummary>(text = ''): Of | undefined {
  try {
    const order: Of = JSON.parse(text)
    return order?.meal && periods[order.currentMeal] ? order : undefined
  } catch {
    return undefined
  }
}

export const captionOf = ({ mealName, currentMeal }: OrderSummary) => `${mealName}(${periods[currentMeal].name})`
