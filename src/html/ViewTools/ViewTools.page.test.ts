import { expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { onEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { openFile } from '@/shell/media/documents'
import { isOpen } from '@/shell/windows'
import { startApp } from '../../../test/app'

const { open } = await startApp()

const picture = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><rect width="300" height="300" fill="${colour}"/></svg>`
  )}`
const shown = () => document.querySelector<HTMLElement>('.swiper-slide-active img')!
const scale = () => Number(/scale\((.*)\)/.exec(shown().style.transform)![1])
const goTo = (position: number) =>
  userEvent.click(document.querySelectorAll('.swiper-pagination-bullet')[position])
const doubleTap = () => userEvent.dblClick(shown())

test('the viewer starts at the given picture, and a zoomed one is back at its first size when it shows again', async () => {
  const pictures = ['red', 'green', 'blue'].map(picture)
  open('html/ViewTools/PictureShowContainer', { 图片URL: pictures, 当前图片下标: '2' })
  await expect.element(screen.getByText('图片详情')).toBeVisible()
  await expect.poll(() => shown()?.id).toBe('picimg2')

  await doubleTap()
  await expect.poll(scale).toBe(2)
  await goTo(1)
  await expect.poll(() => shown().id).toBe('picimg1')
  expect(scale()).toBe(1)
  await goTo(2)
  await expect.poll(() => shown().id).toBe('picimg2')
  expect(shown().style.transform).toBe('translate(0px, 0px) scale(1)')
  await doubleTap()
  await expect.poll(scale).toBe(2)
})

/** A wide picture, white but for a black square in its middle. */
async function savePicture(path: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 750, height: 500 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, 750, 500)
  pen.fillStyle = '#000'
  pen.fillRect(175, 50, 400, 400)
  await files.write(path, await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!))))
  return files.localPath(path)
}

async function colours(path: string, ...places: [number, number][]) {
  const file = (await files.read(files.fromLocalPath(path)))!
  const image = await createImageBitmap(file)
  const pen = new OffscreenCanvas(image.width, image.height).getContext('2d')!
  pen.drawImage(image, 0, 0)
  return places.map(([x, y]) =>
    pen.getImageData(x * image.width, y * image.height, 1, 1).data[0] > 127 ? 1 : 0
  )
}

test('the part of the picture inside the frame is saved and sent to the opener', async () => {
  const sent = vi.fn()
  onEvent('postHead', sent)
  open('html/ViewTools/ImageClip', { picUrl: await savePicture('image/new.png') })
  const save = screen.getByRole('button', { name: '裁剪' })
  await save.click()
  await expect.poll(() => sent).toHaveBeenCalled()
  const { picurl } = sent.mock.calls[0][0]
  expect(files.fromLocalPath(picurl)).toMatch(/^image\/\d{14}\.jpg$/)
  const corners: [number, number][] = [
    [0.03, 0.03],
    [0.97, 0.97]
  ]
  expect(await colours(picurl, ...corners)).toEqual([0, 0])
  expect(isOpen('ImageClip')).toBe(false)
})

test('a picture that can not be saved leaves the crop open and sends nothing', async () => {
  const sent = vi.fn()
  onEvent('postHead', sent)
  open('html/ViewTools/ImageClip', { picUrl: await savePicture('image/new.png') })
  const write = vi.spyOn(files, 'write').mockResolvedValue(false)
  await screen.getByRole('button', { name: '裁剪' }).click()
  await expect.element(screen.getByText('图片保存失败')).toBeVisible()
  await screen.getByRole('button', { name: '确定' }).click()
  write.mockRestore()
  expect(sent).not.toHaveBeenCalled()
  expect(isOpen('ImageClip')).toBe(true)
})

/** One page with a black square at its lower left. */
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
  await openFile(files.localPath(path))
  await expect.element(screen.getByRole('heading', { name: '报告.pdf' })).toBeVisible()
  const dark = () => {
    const sheet = document.querySelector<HTMLCanvasElement>('.pdf-sheet')
    const { width = 0, height = 0 } = sheet ?? {}
    if (!width) return undefined
    const pen = sheet!.getContext('2d')!
    return [0.25, 0.75].map(x => pen.getImageData(x * width, height * 0.75, 1, 1).data[0])
  }
  await expect.poll(dark).toEqual([0, 255])

  expect(await openFile('EmailAttachment/gone.pdf')).toMatchObject({ status: false })
})
