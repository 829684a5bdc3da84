import { shallowRef } from 'vue'
import { PhoneError } from './phoneError'
import { isPhone } from './runtime'
import { standIn } from './standIn'

interface Scan {
  camera?: MediaStream
  answer: (text: string) => void
  cancel: () => void
}

/** The scan in progress; ScannerView shows it. */
export const currentScan = shallowRef<Scan>()

async function openCamera(): Promise<MediaStream | undefined> {
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  } catch (error) {
    // without a camera a code can still come from a picture
    if (isPhone && (error as Error).name === 'NotAllowedError') throw new PhoneError('refused')
  }
}

/**
 * Reads one QR or bar code, from the camera or from a picture of the album; a browser also takes a typed text.
 * Rejects with 'refused' when the phone gives the app no camera, and with 'cancelled', also when nobody wants the
 * scanner any more by the time the camera is ready.
 */
export async function scan(isWanted: () => boolean): Promise<string> {
  const camera = await openCamera()
  try {
    if (!isWanted()) throw new PhoneError('cancelled')
    return await new Promise<string>((resolve, reject) => {
      function cancel() {
        currentScan.value = undefined
        reject(new PhoneError('cancelled'))
      }
      currentScan.value = { camera, answer: resolve, cancel }
    })
  } finally {
    currentScan.value = undefined
    camera?.getTracks().forEach(track => track.stop())
  }
}

export async function typeCode(): Promise<string> {
  const { value, typed } = await standIn({
    title: '输入二维码内容',
    text: '浏览器里没有摄像头时，可以直接输入二维码的内容。\n能用的二维码都在 /services/codes',
    input: '二维码内容',
    options: [{ text: '确定', value: true }],
  })
  return value ? typed.trim() : ''
}
