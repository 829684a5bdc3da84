import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => wasm } })

addEventListener('message', async ({ data, ports: [answer] }: MessageEvent<ImageData>) => {
  // undefined when the file of the decoder hasn't come
  const codes = await readBarcodes(data, { textMode: 'Plain', maxNumberOfSymbols: 1 }).catch(() => undefined)
  answer.postMessage(codes && (codes[0]?.text ?? ''))
})
