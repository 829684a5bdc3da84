import { mustHave } from '../api/call'
import { ownFile } from '../settings'
import { drawPanel, drawRoundPicture, loadPicture, newCanvas, writer } from './drawing'

interface Invitation {
  picture: string
  name: string
  phone: string
  /** Address or data of the QR picture. */
  code: string
}

const WIDTH = 594
const HEIGHT = 876
const SCALE = 1.5

/** Draws the poster. Resolves with the data of its picture. */
export async function drawInvitation({ picture, name, phone, code }: Invitation) {
  const [avatar, codePicture] = await Promise.all([
    loadPicture(picture || ownFile('avatar-boy.svg')),
    loadPicture(code),
  ])
  // without its code it invites nobody
  const qrCode = mustHave(codePicture, '出错啦')
  const { canvas, brush } = newCanvas(WIDTH, HEIGHT, SCALE)
  const middle = WIDTH / 2

  const ground = brush.createLinearGradient(0, 0, 0, HEIGHT)
  ground.addColorStop(0, '#ff5a45')
  ground.addColorStop(0.55, '#ff9b4a')
  ground.addColorStop(1, '#ffc45e')
  brush.fillStyle = ground
  brush.fillRect(0, 0, WIDTH, HEIGHT)
  brush.fillStyle = '#fff'
  drawPanel(brush, 52, 196, WIDTH - 104, 632, 28)

  const write = writer(brush, middle, WIDTH - 140)
  write('邀请码', 78, 38, '#fff', 600)
  write(name, 336, 32, '#333', 600)
  write(phone, 384, 32, '#666')
  brush.drawImage(qrCode, middle - 170, 416, 340, 340)
  write('微信扫一扫，加入朔贝乐', 796, 24, '#6b7079')

  brush.fillStyle = '#fff'
  brush.beginPath()
  brush.arc(middle, 197, 91, 0, Math.PI * 2)
  brush.fill()
  if (avatar) drawRoundPicture(brush, avatar, middle, 197, 85)
  return canvas.toDataURL('image/png')
}
