import { drawRoundPicture, loadPicture, newCanvas, writer } from '@/shell/parts/drawing'

interface QrCard {
  picture: string
  name: string
  /** The data of the drawn code. */
  code: string
}

export const INVITING_LINE = '使用朔贝乐扫码,加我好友'

/** Draws the card for the album. Resolves with the data of its picture. */
export async function drawCard({ picture, name, code }: QrCard) {
  const [avatar, qrCode] = await Promise.all([loadPicture(picture), loadPicture(code)])
  if (!qrCode) throw new Error('no QR picture')
  const { canvas, brush } = newCanvas(320, 440, 3)
  brush.fillStyle = '#fff'
  brush.fillRect(0, 0, 320, 440)
  if (avatar) drawRoundPicture(brush, avatar, 160, 70, 34)
  const write = writer(brush, 160, 280)
  write(name, 136, 18, '#1f2329', 600)
  brush.drawImage(qrCode, 60, 166, 200, 200)
  write(INVITING_LINE, 404, 13, '#6b7079')
  return canvas.toDataURL('image/png')
}
