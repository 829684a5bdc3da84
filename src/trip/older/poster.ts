import scooter from '@lobehub/fluent-emoji-3d/assets/1f6f5.webp'
import battery from '@lobehub/fluent-emoji-3d/assets/1f50b.webp'
import clover from '@lobehub/fluent-emoji-3d/assets/1f340.webp'
import coin from '@lobehub/fluent-emoji-3d/assets/1fa99.webp'
import { toDataURL } from 'qrcode'
import { loadPicture, newCanvas } from '@/shell/parts/drawing'

const WIDTH = 360
const HEIGHT = 520
/** WeChat takes no thumbnail above 64 KB, and on Android that is made of the whole picture. */
const SCALE = 1.5
/** The height of the coloured part; below is the white part with the QR code. */
const FOOT = 360
/** Pictures on the coloured part: x, y and size. */
const art = [
  [scooter, 88, 126, 184],
  [battery, 28, 232, 76],
  [coin, 262, 104, 60],
  [clover, 276, 258, 64],
] as const

/** Draws a rider's invitation with his name and the QR code of the link. Resolves with a data URL. */
export async function drawPoster(nickname: string, link: string) {
  const code = await toDataURL(link, { errorCorrectionLevel: 'H', margin: 0, width: 104 * SCALE })
  const [qrCode, ...things] = await Promise.all([code, ...art.map(([picture]) => picture)].map(loadPicture))
  const { canvas, brush } = newCanvas(WIDTH, HEIGHT, SCALE)

  const ground = brush.createLinearGradient(0, 0, 0, FOOT)
  ground.addColorStop(0, '#0d8540')
  ground.addColorStop(1, '#5cc48c')
  brush.fillStyle = ground
  brush.fillRect(0, 0, WIDTH, FOOT)
  for (const [radius, light] of [
    [164, 0.1],
    [124, 0.16],
  ]) {
    brush.fillStyle = `rgba(255, 255, 255, ${light})`
    brush.beginPath()
    brush.arc(WIDTH / 2, 218, radius, 0, Math.PI * 2)
    brush.fill()
  }
  art.forEach(([, x, y, size], at) => things[at] && brush.drawImage(things[at], x, y, size, size))
  brush.fillStyle = '#fff'
  brush.font = '600 30px sans-serif'
  brush.textAlign = 'center'
  brush.fillText('塔泽丽出行', WIDTH / 2, 62)

  brush.fillRect(0, FOOT, WIDTH, HEIGHT - FOOT)
  brush.fillStyle = '#333333'
  brush.font = 'normal 16px sans-serif'
  brush.textAlign = 'left'
  const room = WIDTH - 132 - 10
  brush.fillText(nickname, 132, 424, room)
  brush.fillText('邀请加入塔泽丽，共享财富！', 132, 460, room)
  if (qrCode) brush.drawImage(qrCode, 16, 388, 104, 104)
  return canvas.toDataURL('image/png')
}
