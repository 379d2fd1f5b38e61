import { toast } from '../dialogs'
import { cachePicture } from '../download'
import { files } from '../files'
import { withTimeout } from '../withTimeout'
import { system } from '../system'
import { takeTestAnswer } from '../testAnswers'
import { shareFile, storeInDownloads } from './shareFile'

export interface PictureOptions {
  /** Of the JPEG picture, 1 to 100. */
  quality?: number
  /** In px. A wider picture is reduced to this width. */
  maxWidth?: number
  type?: 'jpg' | 'png'
  /** Resolves to the picture itself as a data address, in place of a path. */
  base64?: boolean
  /** Runs once the user has chosen. Reading the path waits for the picture, which may take seconds to convert. */
  onChosen?: (path: string) => void
  /** Also saves a photo of the camera on the phone; not on iOS, where only a share sheet leads to the album. */
  toAlbum?: boolean
}

/** Lets the user take or choose a picture. Resolves to its local path, '' without a picture. */
export async function takePicture(source: 'camera' | 'album', options: PictureOptions = {}): Promise<string> {
  const testAnswer = takeTestAnswer<string>('picture')
  if (testAnswer?.value) options.onChosen?.(testAnswer.value)
  if (testAnswer) return testAnswer.value ?? ''
  const [file] = await chooseFiles(source === 'camera' ? { capture: 'environment' } : {})
  if (!file) return ''
  const path = newPicturePath(options.type)
  const conversion = toastOnFailure(convertPicture(file, path, options))
  if (!options.base64) announceConversion(path, file, conversion)
  options.onChosen?.(files.toLocalPath(path))
  if (source === 'camera' && options.toAlbum && system.platform !== 'ios') storeInDownloads(file)
  return (await conversion) ?? ''
}

async function convertPicture(
  file: File,
  path: string,
  { quality = 50, maxWidth, type = 'jpg', base64 }: PictureOptions
) {
  const canvas = await drawPicture(file, maxWidth)
  const mimeType = type === 'jpg' ? 'image/jpeg' : 'image/png'
  if (base64) return addWhiteBackground(canvas, mimeType).toDataURL(mimeType, quality / 100)
  if (!(await files.write(path, await toBlob(canvas, mimeType, quality / 100)))) throw new Error('not saved')
  return files.toLocalPath(path)
}

/** Makes reading the path wait for the converted picture. Until then the original is there, in case of a reload. */
function announceConversion(path: string, file: File, conversion: Promise<unknown>) {
  const originalWrite = files.write(path, file)
  files.announce(
    path,
    conversion.then(async conversionResult => {
      await originalWrite
      if (!conversionResult) await files.remove(path)
    })
  )
}

export interface PickedPicture {
  path: string
  /** Lower case; "jpeg" as "jpg". */
  suffix: string
}

/** Lets the user pick several pictures of the album: png and jpg stay as they are, others become jpg. */
export async function pickPictures(): Promise<PickedPicture[]> {
  const testAnswer = takeTestAnswer<PickedPicture[]>('pictures')
  if (testAnswer) return testAnswer.value ?? []
  const chosenFiles = await chooseFiles({ multiple: '' })
  return chosenFiles.map(file => {
    const originalSuffix = file.name.split('.').pop()!.toLowerCase().replace('jpeg', 'jpg')
    const keepsFormat = originalSuffix === 'png' || originalSuffix === 'jpg'
    const suffix = keepsFormat ? originalSuffix : 'jpg'
    const path = newPicturePath(suffix)
    const conversion = keepsFormat
      ? checkPicture(file)
      : convertPicture(file, path, { quality: 80, maxWidth: 1600 })
    announceConversion(path, file, toastOnFailure<unknown>(conversion))
    return { path: files.toLocalPath(path), suffix }
  })
}

/** Puts a picture, by its address or local path, into the phone's album. */
export async function saveToAlbum(address: string): Promise<boolean> {
  const path = /^https?:/.test(address) ? await cachePicture(address) : address
  const content = path && (await readContent(path))
  if (!content) return false
  const suffix = content.type.split('/')[1]?.replace('jpeg', 'jpg') ?? 'jpg'
  const picture = new File([content], `${Date.now()}.${suffix}`, { type: content.type })
  // On iOS only the share sheet leads to the album.
  return system.platform === 'ios' ? shareFile(picture) : storeInDownloads(picture)
}

const readContent = (path: string) =>
  files.fromLocalPath(path)
    ? files.read(files.fromLocalPath(path))
    : fetch(path).then(
        answer => answer.blob(),
        () => undefined
      )

const probeSvg = '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>'
const probePicture = new Blob([probeSvg], { type: 'image/svg+xml' })
/**
 * Toasts if a picture can't be read. A browser that is set to show no pictures never answers, so it gets a dot to read
 * as well, for at most half a minute.
 */
const toastOnFailure = <T>(work: Promise<T>) =>
  Promise.all([work, withTimeout(checkPicture(probePicture))]).then(
    ([result]) => result,
    () => void toast('图片无法读取')
  )

function chooseFiles(attributes: Record<string, string>): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', hidden: true })
  for (const [name, value] of Object.entries(attributes)) input.setAttribute(name, value)
  document.body.append(input)
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...input.files!])
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

/** Rejects when the browser can't show the picture. Much faster than drawing it. */
function checkPicture(file: Blob) {
  const image = new Image()
  return new Promise((resolve, reject) => {
    image.onload = resolve
    image.onerror = reject
    image.src = URL.createObjectURL(file)
  }).finally(() => URL.revokeObjectURL(image.src))
}

async function drawPicture(file: Blob, maxWidth = Infinity) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    // Phones draw no canvas beyond some 16 million pixels.
    const scale = Math.min(1, maxWidth / image.width, 4000 / Math.max(image.width, image.height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.width * scale)
    canvas.height = Math.round(image.height * scale)
    canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
    return canvas
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** Puts white behind a picture that becomes a JPEG, because its transparent parts would turn black. */
function addWhiteBackground(canvas: HTMLCanvasElement, mimeType: string) {
  if (mimeType !== 'image/jpeg') return canvas
  const drawingContext = canvas.getContext('2d')!
  drawingContext.resetTransform()
  drawingContext.globalCompositeOperation = 'destination-over'
  drawingContext.fillStyle = '#fff'
  drawingContext.fillRect(0, 0, canvas.width, canvas.height)
  return canvas
}

export const toBlob = (canvas: HTMLCanvasElement, mimeType: string, quality?: number) =>
  new Promise<Blob>((resolve, reject) =>
    addWhiteBackground(canvas, mimeType).toBlob(
      blob => (blob ? resolve(blob) : reject(new Error('empty picture'))),
      mimeType,
      quality
    )
  )

const newPicturePath = (suffix = 'jpg') =>
  `image/${Date.now()}-${Math.random().toString(36).slice(2, 8)}.${suffix}`
