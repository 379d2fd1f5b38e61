import { toast } from '../dialogs'
import { cachedPicture } from '../download'
import { files } from '../files'
import { withTimeout } from '../withTimeout'
import { system } from '../system'
import { takeAnswer } from '../testAnswers'
import { shareFile, save } from './shareFile'

export interface PictureOptions {
  /** Of the JPEG picture, 1 to 100. */
  quality?: number
  /** In px. A wider picture is reduced to this width. */
  width?: number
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
  const testAnswer = takeAnswer<string>('picture')
  if (testAnswer?.value) options.onChosen?.(testAnswer.value)
  if (testAnswer) return testAnswer.value ?? ''
  const [file] = await chooseFiles(source === 'camera' ? { capture: 'environment' } : {})
  if (!file) return ''
  const path = newPath(options.type)
  const made = orToast(convert(file, path, options))
  if (!options.base64) expectPicture(path, file, made)
  options.onChosen?.(files.localPath(path))
  if (source === 'camera' && options.toAlbum && system.kind !== 'ios') save(file)
  return (await made) ?? ''
}

async function convert(
  file: File,
  path: string,
  { quality = 50, width, type = 'jpg', base64 }: PictureOptions
) {
  const canvas = await draw(file, width)
  const kind = type === 'jpg' ? 'image/jpeg' : 'image/png'
  if (base64) return opaque(canvas, kind).toDataURL(kind, quality / 100)
  if (!(await files.write(path, await toBlob(canvas, kind, quality / 100)))) throw new Error('not saved')
  return files.localPath(path)
}

/** Makes reading the path wait for the converted picture. Until then the original is there, in case of a reload. */
function expectPicture(path: string, file: File, made: Promise<unknown>) {
  const first = files.write(path, file)
  files.expect(
    path,
    made.then(async isMade => {
      await first
      if (!isMade) await files.remove(path)
    })
  )
}

export interface Picked {
  path: string
  /** Lower case; "jpeg" as "jpg". */
  suffix: string
}

/** Lets the user pick several pictures of the album: png and jpg stay as they are, others become jpg. */
export async function pickPictures(): Promise<Picked[]> {
  const testAnswer = takeAnswer<Picked[]>('pictures')
  if (testAnswer) return testAnswer.value ?? []
  const chosen = await chooseFiles({ multiple: '' })
  return chosen.map(file => {
    const ownSuffix = file.name.split('.').pop()!.toLowerCase().replace('jpeg', 'jpg')
    const isPlain = ownSuffix === 'png' || ownSuffix === 'jpg'
    const suffix = isPlain ? ownSuffix : 'jpg'
    const path = newPath(suffix)
    const made = isPlain ? check(file) : convert(file, path, { quality: 80, width: 1600 })
    expectPicture(path, file, orToast<unknown>(made))
    return { path: files.localPath(path), suffix }
  })
}

/** Puts a picture, by its address or local path, into the phone's album. */
export async function saveToAlbum(address: string): Promise<boolean> {
  const path = /^https?:/.test(address) ? await cachedPicture(address) : address
  const content = path && (await contentOf(path))
  if (!content) return false
  const suffix = content.type.split('/')[1]?.replace('jpeg', 'jpg') ?? 'jpg'
  const picture = new File([content], `${Date.now()}.${suffix}`, { type: content.type })
  // On iOS only the share sheet leads to the album.
  return system.kind === 'ios' ? shareFile(picture) : save(picture)
}

const contentOf = (path: string) =>
  files.fromLocalPath(path)
    ? files.read(files.fromLocalPath(path))
    : fetch(path).then(
        answer => answer.blob(),
        () => undefined
      )

const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>'
const dot = new Blob([svg], { type: 'image/svg+xml' })
/** Toasts if a picture can't be read. If even a dot takes too long, the browser is set to show no pictures. */
const orToast = <T>(work: Promise<T>) =>
  Promise.all([work, withTimeout(check(dot))]).then(
    ([made]) => made,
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
function check(file: Blob) {
  const image = new Image()
  return new Promise((resolve, reject) => {
    image.onload = resolve
    image.onerror = reject
    image.src = URL.createObjectURL(file)
  }).finally(() => URL.revokeObjectURL(image.src))
}

async function draw(file: Blob, width = Infinity) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    // Phones draw no canvas beyond some 16 million pixels.
    const scale = Math.min(1, width / image.width, 4000 / Math.max(image.width, image.height))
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
function opaque(canvas: HTMLCanvasElement, type: string) {
  if (type !== 'image/jpeg') return canvas
  const pen = canvas.getContext('2d')!
  pen.resetTransform()
  pen.globalCompositeOperation = 'destination-over'
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  return canvas
}

export const toBlob = (canvas: HTMLCanvasElement, type: string, quality?: number) =>
  new Promise<Blob>((resolve, reject) =>
    opaque(canvas, type).toBlob(
      blob => (blob ? resolve(blob) : reject(new Error('empty picture'))),
      type,
      quality
    )
  )

const newPath = (suffix = 'jpg') => `image/${Date.now()}-${Math.random().toString(36).slice(2, 8)}.${suffix}`
