import { expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { onEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { openFile } from '@/shell/media/documents'
import { isWindowOpen } from '@/shell/windows'
import { startApp } from '../../../test/app'

const { open } = await startApp()

const pictureUrl = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><rect width="300" height="300" fill="${colour}"/></svg>`
  )}`
const shownImage = () => document.querySelector<HTMLElement>('.swiper-slide-active img')!
const shownScale = () => Number(/scale\((.*)\)/.exec(shownImage().style.transform)![1])
const goToPicture = (index: number) =>
  userEvent.click(document.querySelectorAll('.swiper-pagination-bullet')[index])
const doubleTap = () => userEvent.dblClick(shownImage())

test('the viewer starts at the given picture, and a zoomed one is back at its first size when it shows again', async () => {
  const pictures = ['red', 'green', 'blue'].map(pictureUrl)
  open('html/ViewTools/PictureShowContainer', { 图片URL: pictures, 当前图片下标: '2' })
  await expect.element(screen.getByText('图片详情')).toBeVisible()
  await expect.poll(() => shownImage()?.id).toBe('picimg2')

  await doubleTap()
  await expect.poll(shownScale).toBe(2)
  await goToPicture(1)
  await expect.poll(() => shownImage().id).toBe('picimg1')
  expect(shownScale()).toBe(1)
  await goToPicture(2)
  await expect.poll(() => shownImage().id).toBe('picimg2')
  expect(shownImage().style.transform).toBe('translate(0px, 0px) scale(1)')
  await doubleTap()
  await expect.poll(shownScale).toBe(2)
})

/** A wide picture, white but for a black square in its middle. */
async function storePicture(path: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 750, height: 500 })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, 750, 500)
  context.fillStyle = '#000'
  context.fillRect(175, 50, 400, 400)
  await files.write(path, await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!))))
  return files.toLocalPath(path)
}

async function readColours(path: string, ...positions: [number, number][]) {
  const file = (await files.read(files.fromLocalPath(path)))!
  const image = await createImageBitmap(file)
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!
  context.drawImage(image, 0, 0)
  return positions.map(([x, y]) =>
    context.getImageData(x * image.width, y * image.height, 1, 1).data[0] > 127 ? 1 : 0
  )
}

test('the part of the picture inside the frame is stored and sent to the opener', async () => {
  const onPictureSent = vi.fn()
  onEvent('postHead', onPictureSent)
  open('html/ViewTools/ImageClip', { picUrl: await storePicture('image/new.png') })
  const cropButton = screen.getByRole('button', { name: '裁剪' })
  await cropButton.click()
  await expect.poll(() => onPictureSent).toHaveBeenCalled()
  const { picurl } = onPictureSent.mock.calls[0][0]
  expect(files.fromLocalPath(picurl)).toMatch(/^image\/\d{14}\.jpg$/)
  const corners: [number, number][] = [
    [0.03, 0.03],
    [0.97, 0.97]
  ]
  expect(await readColours(picurl, ...corners)).toEqual([0, 0])
  expect(isWindowOpen('ImageClip')).toBe(false)
})

test('a picture that can not be stored leaves the crop open and sends nothing', async () => {
  const onPictureSent = vi.fn()
  onEvent('postHead', onPictureSent)
  open('html/ViewTools/ImageClip', { picUrl: await storePicture('image/new.png') })
  const writeSpy = vi.spyOn(files, 'write').mockResolvedValue(false)
  await screen.getByRole('button', { name: '裁剪' }).click()
  await expect.element(screen.getByText('图片保存失败')).toBeVisible()
  await screen.getByRole('button', { name: '确定' }).click()
  writeSpy.mockRestore()
  expect(onPictureSent).not.toHaveBeenCalled()
  expect(isWindowOpen('ImageClip')).toBe(true)
})

/** One page whose lower left quarter is black. */
const pdf = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]/Contents 4 0 R>>endobj
4 0 obj<</Length 16>>stream
0 0 100 50 re f
endstream endobj
trailer<</Root 1 0 R>>`

test('documents open inside the app, and a missing one says so', async () => {
  await files.write(
    'EmailAttachment/旧通知.txt',
    new Blob([new Uint8Array([0xd2, 0xd1, 0xb7, 0xa2, 0xb2, 0xbc])])
  )
  expect(await openFile('EmailAttachment/旧通知.txt')).toEqual({ status: true, msg: '' })
  await expect.element(screen.getByText('已发布')).toBeVisible()

  // Downloaded files have names like this.
  const path = `cache/${encodeURIComponent(encodeURI('http://x/oa/报告.pdf?id=1'))}`
  await files.write(path, pdf)
  await openFile(files.toLocalPath(path))
  await expect.element(screen.getByRole('heading', { name: '报告.pdf' })).toBeVisible()
  const lowerColours = () => {
    const canvas = document.querySelector<HTMLCanvasElement>('.pdf-sheet')
    const { width = 0, height = 0 } = canvas ?? {}
    if (!width) return undefined
    const context = canvas!.getContext('2d')!
    return [0.25, 0.75].map(x => context.getImageData(x * width, height * 0.75, 1, 1).data[0])
  }
  await expect.poll(lowerColours).toEqual([0, 255])

  expect(await openFile('EmailAttachment/gone.pdf')).toMatchObject({ status: false })
})
