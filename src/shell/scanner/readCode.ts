import { prepareZXingModule, readBarcodes, type Position } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// By default the decoder would fetch this file from a public host.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

const canvas = document.createElement('canvas')

/**
 * Reads the code that the camera now shows inside a frame, however it is turned; '' without one. Of several codes
 * the one nearest the middle counts.
 */
export async function readCode(video: HTMLVideoElement, frame: Element): Promise<string> {
  const { videoWidth, videoHeight } = video
  if (!videoWidth) return ''
  const [shown, inside] = [video.getBoundingClientRect(), frame.getBoundingClientRect()]
  // The video fills its element, and what doesn't fit is cut off at the edges.
  const scale = Math.max(shown.width / videoWidth, shown.height / videoHeight)
  const left = videoWidth / 2 + (inside.left - shown.left - shown.width / 2) / scale
  const top = videoHeight / 2 + (inside.top - shown.top - shown.height / 2) / scale
  const [width, height] = [Math.round(inside.width / scale), Math.round(inside.height / scale)]

  const drawing = Object.assign(canvas, { width, height }).getContext('2d', { willReadFrequently: true })!
  drawing.drawImage(video, -left, -top)
  const codes = await readBarcodes(drawing.getImageData(0, 0, width, height), { maxNumberOfSymbols: 9 })
  const fromMiddle = ({ topLeft, bottomRight }: Position) =>
    Math.hypot(topLeft.x + bottomRight.x - width, topLeft.y + bottomRight.y - height)
  return codes.sort((a, b) => fromMiddle(a.position) - fromMiddle(b.position))[0]?.text ?? ''
}
