import { prepareZXingModule, readBarcodes, type Position } from 'zxing-wasm/reader'
import wasmUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

// By default the decoder would fetch this file from a public host.
prepareZXingModule({ overrides: { locateFile: () => wasmUrl } })

const canvas = document.createElement('canvas')

/**
 * Reads the code that the camera now shows inside a frame, however it is turned; '' without one. Of several codes
 * the one nearest the middle counts.
 */
export async function readCode(video: HTMLVideoElement, frame: Element): Promise<string> {
  const { videoWidth, videoHeight } = video
  if (!videoWidth) return ''
  const [videoRect, frameRect] = [video.getBoundingClientRect(), frame.getBoundingClientRect()]
  // The video fills its element, and what doesn't fit is cut off at the edges.
  const scale = Math.max(videoRect.width / videoWidth, videoRect.height / videoHeight)
  const left = videoWidth / 2 + (frameRect.left - videoRect.left - videoRect.width / 2) / scale
  const top = videoHeight / 2 + (frameRect.top - videoRect.top - videoRect.height / 2) / scale
  const [width, height] = [Math.round(frameRect.width / scale), Math.round(frameRect.height / scale)]

  const drawingContext = Object.assign(canvas, { width, height }).getContext('2d', {
    willReadFrequently: true
  })!
  drawingContext.drawImage(video, -left, -top)
  const codes = await readBarcodes(drawingContext.getImageData(0, 0, width, height), {
    maxNumberOfSymbols: 9
  })
  const distanceFromMiddle = ({ topLeft, bottomRight }: Position) =>
    Math.hypot(topLeft.x + bottomRight.x - width, topLeft.y + bottomRight.y - height)
  return codes.sort((a, b) => distanceFromMiddle(a.position) - distanceFromMiddle(b.position))[0]?.text ?? ''
}
