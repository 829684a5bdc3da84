/** The most pixels of a picture's shorter side, and of its longer one. */
export type Sides = [shorter: number, longer: number]

/** The size of a picture that has no more of them. It never grows. */
export function sizeWithin({ width, height }: { width: number; height: number }, [shorter, longer]: Sides) {
  const scale = Math.min(1, shorter / Math.min(width, height), longer / Math.max(width, height))
  return { width: Math.round(width * scale), height: Math.round(height * scale) }
}
