import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => wasm } })

addEventListener('message', async ({ data, ports: [answer] }: MessageEvent<ImageData>) => {
  const [code] = await readBarcodes(data, { textMode: 'Plain', maxNumberOfSymbols: 1 }).catch(() => [])
  answer.postMessage(code?.text ?? '')
})
