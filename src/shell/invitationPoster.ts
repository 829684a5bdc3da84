import { pictureUrl } from './settings'

export interface Invitation {
  picture: string
  name: string
  phone: string
  /** Address or data of the QR picture. */
  code: string
}

/** Resolves with nothing when the picture is missing, or when its host keeps it from being drawn. */
async function load(address: string) {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = address
  return image.decode().then(
    () => image,
    () => undefined,
  )
}

const WIDTH = 594
const HEIGHT = 876
const SCALE = 1.5

/** Draws the poster. Resolves with the data of its picture. */
export async function drawInvitation({ picture, name, phone, code }: Invitation) {
  const [avatar, qrCode] = await Promise.all([load(pictureUrl(picture) || '/avatar-boy.svg'), load(pictureUrl(code))])
  if (!qrCode) throw new Error('no QR picture')
  const canvas = document.createElement('canvas')
  canvas.width = WIDTH * SCALE
  canvas.height = HEIGHT * SCALE
  const brush = canvas.getContext('2d')!
  brush.scale(SCALE, SCALE)
  const middle = WIDTH / 2

  const ground = brush.createLinearGradient(0, 0, 0, HEIGHT)
  ground.addColorStop(0, '#ff5a45')
  ground.addColorStop(0.55, '#ff9b4a')
  ground.addColorStop(1, '#ffc45e')
  brush.fillStyle = ground
  brush.fillRect(0, 0, WIDTH, HEIGHT)
  brush.fillStyle = '#fff'
  panel(brush, 52, 196, WIDTH - 104, 632, 28)

  const write = (text: string, y: number, size: number, color: string, weight = 400) => {
    brush.font = `${weight} ${size}px -apple-system, "PingFang SC", "Noto Sans CJK SC", sans-serif`
    brush.fillStyle = color
    brush.textAlign = 'center'
    brush.fillText(text, middle, y, WIDTH - 140)
  }
  write('邀请码', 78, 38, '#fff', 600)
  write(name, 336, 32, '#333', 600)
  write(phone, 384, 32, '#666')
  brush.drawImage(qrCode, middle - 170, 416, 340, 340)
  write('微信扫一扫，加入朔贝乐', 796, 24, '#6b7079')

  brush.fillStyle = '#fff'
  brush.beginPath()
  brush.arc(middle, 197, 91, 0, Math.PI * 2)
  brush.fill()
  brush.beginPath()
  brush.arc(middle, 197, 85, 0, Math.PI * 2)
  brush.clip()
  if (avatar) brush.drawImage(avatar, middle - 85, 112, 170, 170)
  return canvas.toDataURL('image/png')
}

function panel(brush: CanvasRenderingContext2D, x: number, y: number, width: number, height: number, radius: number) {
  brush.beginPath()
  brush.moveTo(x + radius, y)
  brush.arcTo(x + width, y, x + width, y + height, radius)
  brush.arcTo(x + width, y + height, x, y + height, radius)
  brush.arcTo(x, y + height, x, y, radius)
  brush.arcTo(x, y, x + width, y, radius)
  brush.fill()
}
