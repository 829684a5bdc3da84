import { reactive } from 'vue'
import { addressOf, type PickedFile } from './media'
import { onBackground, openSettings, platformName, untilSystemReturns } from './runtime'
import { choose } from './sheet'

/** What the person chose with last. Some web views drop one that is in no document before he has chosen. */
let last: HTMLInputElement | undefined

/**
 * Lets the person pick a file of a kind, such as "image/*", or `several`, whose number can't be limited. A cancel resolves
 * with an empty list. Android doesn't offer the camera by itself: unless `camera` tells where they come from, he is asked
 * there. Who keeps the camera from the app is shown the way to the setting.
 */
async function pickFiles(
  accept: string,
  several = false,
  camera?: boolean,
): Promise<{ files: File[]; camera?: boolean }> {
  if (camera === undefined && platformName() === 'android') {
    const { value } = await choose({ title: '选择来源', options: sources, isLevel: true })
    if (value === undefined) return { files: [] }
    camera = value
  }
  last?.remove()
  const input = (last = document.createElement('input'))
  input.type = 'file'
  input.accept = accept
  input.multiple = several
  if (camera) input.capture = 'environment'
  const picked = new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    // older web views say nothing of a cancel
    input.addEventListener('cancel', () => resolve([]))
  })
  input.style.display = 'none'
  document.body.append(input)
  let hasLeft = false
  const stop = onBackground(() => (hasLeft = true))
  input.click()
  // a picture of several megabytes takes its time
  const files = await untilSystemReturns(picked, 5000)
    .catch(() => [])
    .finally(stop)
  // a refusal looks like a cancel, but for the camera, which never lay over the app
  if (camera && !files.length && !hasLeft) await offerCameraSettings()
  return { files, camera }
}
const sources = [
  { text: '拍摄', value: true },
  { text: '从相册选择', value: false },
  { text: '取消', value: undefined },
]

async function offerCameraSettings() {
  const { value } = await choose({
    title: '无法使用相机',
    text: '需要从您的相机或相册获取图片，\n请在设置界面打开相关权限',
    options: [
      { text: '设置', value: true },
      { text: '取消', value: false },
    ],
  })
  if (value) await openSettings('app')
}

/** Lets the person pick pictures. They are made small, for the screen and for their upload, while he goes on. */
export async function pickImages(several?: boolean, camera?: boolean): Promise<PickedFile[]> {
  const { files } = await pickFiles('image/*', several, camera)
  return files.map(blob => {
    const picture = reactive({ name: blob.name, blob, path: '' })
    void addressOf(picture).then(path => (picture.path = path))
    return picture
  })
}

export interface PickedVideo {
  file: PickedFile
  /** In seconds. This and its size, as it is shown, are 0 where only other phones may play it. */
  duration: number
  width: number
  height: number
  /** He has recorded it just now. */
  isNew: boolean
}

/** Lets the person pick a video. Undefined after a cancel. */
export async function pickVideo(): Promise<PickedVideo | undefined> {
  const begun = Date.now()
  const { files, camera } = await pickFiles('video/*')
  const [blob] = files
  if (!blob) return
  const file = { name: blob.name, blob, path: URL.createObjectURL(blob) }
  const info = await videoInfo(file.path)
  // an iPhone doesn't say where it comes from: what is longer than the choice took was there before
  return { file, ...info, isNew: camera ?? Date.now() - begun > info.duration * 1000 }
}

function videoInfo(path: string): Promise<Pick<PickedVideo, 'duration' | 'width' | 'height'>> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  return new Promise(resolve => {
    video.onloadedmetadata = () => {
      const { duration, videoWidth: width, videoHeight: height } = video
      resolve({ duration, width, height })
    }
    video.onerror = () => resolve({ duration: 0, width: 0, height: 0 })
    video.src = path
  })
}
