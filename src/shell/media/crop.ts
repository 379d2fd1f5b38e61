import type { CropperImage, CropperSelection } from 'cropperjs'
import { files } from '../files'
import { toBlob } from './pictures'

export interface CropEditor {
  /** Shows the picture as it was at first. */
  reset(): void
  /** Stores what is inside the frame, `scale` times as large, at a private path. Resolves to a local path or ''. */
  store(path: string, scale: number): Promise<string>
}

/** Lets the user move and zoom a picture under a frame, whose position is given relative to the element. */
export async function openCropEditor(
  element: HTMLElement,
  picturePath: string,
  { x, y, width, height }: Record<'x' | 'y' | 'width' | 'height', number>
): Promise<CropEditor> {
  const [file] = await Promise.all([files.read(files.fromLocalPath(picturePath)), import('cropperjs')])
  if (!file) throw new Error('no picture')
  const [right, bottom] = [element.clientWidth - x - width, element.clientHeight - y - height]
  // The picture always fills the frame.
  element.innerHTML = `
    <cropper-canvas style="height: 100%">
      <cropper-image scalable translatable max-inset="${y}px ${right}px ${bottom}px ${x}px"></cropper-image>
      <cropper-selection x="${x}" y="${y}" width="${width}" height="${height}"
        style="outline: 100vmax solid rgba(0,0,0,0.6)"></cropper-selection>
      <cropper-handle action="move" plain></cropper-handle>
    </cropper-canvas>`
  const image = element.querySelector<CropperImage>('cropper-image')!
  const selection = element.querySelector<CropperSelection>('cropper-selection')!
  const address = URL.createObjectURL(file)
  image.src = address
  const originalImage = await image.$ready().finally(() => URL.revokeObjectURL(address))

  function reset() {
    const fitScale = Math.min(
      element.clientWidth / originalImage.width,
      element.clientHeight / originalImage.height
    )
    const scale = Math.max(fitScale, width / originalImage.width, height / originalImage.height)
    const [left, top] = [x + (width - originalImage.width) / 2, y + (height - originalImage.height) / 2]
    image.$setTransform(scale, 0, 0, scale, left, top)
  }
  reset()

  return {
    reset,
    async store(path, scale) {
      const canvas = await selection.$toCanvas({ width: width * scale, height: height * scale })
      const isStored = await toBlob(canvas, 'image/jpeg', 0.9).then(
        croppedPicture => files.write(path, croppedPicture),
        () => false
      )
      return isStored ? files.toLocalPath(path) : ''
    }
  }
}
