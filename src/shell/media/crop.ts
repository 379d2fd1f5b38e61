import type { CropperImage, CropperSelection } from 'cropperjs'
import { files } from '../files'
import { toBlob } from './pictures'

export interface Crop {
  /** Shows the picture as it was at first. */
  reset(): void
  /** Saves what is inside the frame at a private path and gives its local path, '' when that fails. */
  save(path: string): Promise<string>
}

/** Lets the user move and zoom a picture under a square frame, whose place is that in the element. */
export async function openCrop(
  element: HTMLElement,
  picture: string,
  { x, y, size }: { x: number; y: number; size: number }
): Promise<Crop> {
  const [file] = await Promise.all([files.read(files.fromLocalPath(picture)), import('cropperjs')])
  if (!file) throw new Error('no picture')
  const [right, bottom] = [element.clientWidth - x - size, element.clientHeight - y - size]
  // The picture always fills the frame.
  element.innerHTML = `
    <cropper-canvas style="height: 100%">
      <cropper-image scalable translatable max-inset="${y}px ${right}px ${bottom}px ${x}px"></cropper-image>
      <cropper-selection x="${x}" y="${y}" width="${size}" height="${size}"
        style="outline: 100vmax solid rgba(0,0,0,0.6)"></cropper-selection>
      <cropper-handle action="move" plain></cropper-handle>
    </cropper-canvas>`
  const image = element.querySelector<CropperImage>('cropper-image')!
  const selection = element.querySelector<CropperSelection>('cropper-selection')!
  const address = URL.createObjectURL(file)
  image.src = address
  const { width, height } = await image.$ready().finally(() => URL.revokeObjectURL(address))

  function reset() {
    const fit = Math.min(element.clientWidth / width, element.clientHeight / height)
    const scale = Math.max(fit, size / Math.min(width, height))
    const [left, top] = [x + (size - width) / 2, y + (size - height) / 2]
    image.$setTransform(scale, 0, 0, scale, left, top)
  }
  reset()

  return {
    reset,
    async save(path) {
      // Twice the frame: sharp on the screens of phones.
      const canvas = await selection.$toCanvas({ width: size * 2, height: size * 2 })
      const isSaved = await toBlob(canvas, 'image/jpeg', 0.9).then(
        cut => files.write(path, cut),
        () => false
      )
      return isSaved ? files.localPath(path) : ''
    }
  }
}
