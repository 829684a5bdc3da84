import { localCopy } from '@/platform/media'
import { pictureUrl } from '../settings'

// What posters and cards are drawn with.

/**
 * Resolves with nothing when the picture is missing, or when its host keeps it from web pages. A phone fetches it all
 * the same.
 */
export async function loadPicture(path: string) {
  const image = new Image()
  try {
    image.src = await localCopy(pictureUrl(path))
    await image.decode()
    return image
  } catch {
    return undefined
  }
}

/** A canvas that is drawn in its own measures and comes out larger by `scale`. */
export function newCanvas(width: number, height: number, scale: number) {
  const canvas = document.createElement('canvas')
  canvas.width = width * scale
  canvas.height = height * scale
  const brush = canvas.getContext('2d')!
  brush.scale(scale, scale)
  return { canvas, brush }
}

/** Writes lines around a middle; one that is too wide is squeezed. */
export const writer =
  (brush: CanvasRenderingContext2D, middle: number, width: number) =>
  (text: string, y: number, size: number, color: string, weight = 400) => {
    brush.font = `${weight} ${size}px -apple-system, "PingFang SC", "Noto Sans CJK SC", sans-serif`
    brush.fillStyle = color
    brush.textAlign = 'center'
    brush.fillText(text, middle, y, width)
  }

/** The middle of a picture in a circle. */
export function drawRoundPicture(
  brush: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  x: number,
  y: number,
  radius: number,
) {
  brush.save()
  brush.beginPath()
  brush.arc(x, y, radius, 0, Math.PI * 2)
  brush.clip()
  const { naturalWidth: width, naturalHeight: height } = picture
  const side = Math.min(width, height)
  const to = [x - radius, y - radius, radius * 2, radius * 2] as const
  brush.drawImage(picture, (width - side) / 2, (height - side) / 2, side, side, ...to)
  brush.restore()
}

/** A filled box with round corners. */
export function drawPanel(
  brush: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
) {
  brush.beginPath()
  brush.moveTo(x + radius, y)
  brush.arcTo(x + width, y, x + width, y + height, radius)
  brush.arcTo(x + width, y + height, x, y + height, radius)
  brush.arcTo(x, y + height, x, y, radius)
  brush.arcTo(x, y, x + width, y, radius)
  brush.fill()
}
