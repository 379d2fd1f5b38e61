import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Left to itself the decoder would fetch this from a public host.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

const canvas = document.createElement('canvas')

/** The text of the code that the camera shows at this moment, however it is turned; '' without one. */
export async function readCode(video: HTMLVideoElement): Promise<string> {
  const { videoWidth: width, videoHeight: height } = video
  if (!width) return ''
  const drawing = Object.assign(canvas, { width, height }).getContext('2d', { willReadFrequently: true })!
  drawing.drawImage(video, 0, 0)
  const [code] = await readBarcodes(drawing.getImageData(0, 0, width, height), { maxNumberOfSymbols: 1 })
  return code?.text ?? ''
}
