import { expect, onTestFinished, test, vi } from 'vitest'
import { appService } from '@/script/api'
import { isPictureStored } from '@/script/pictures'
import { files } from '@/shell/files'
import { accounts, startApp } from '../../../test/app'
import { shows } from '../../../test/screen'

const { signIn, open } = await startApp()

/** Uploads a picture to an address that always stays the same, and returns that. */
async function uploadPicture(source: string) {
  await files.write('image/a.png', await (await fetch(source)).blob())
  const answer = await appService.upload('UploadYongHuTX', { TouXiangURL: files.toLocalPath('image/a.png') })
  return JSON.parse(answer.TouXiangURL).TouXiangURL as string
}

function openPreview(ImageURLS: string[]) {
  const pageParam = { frameName: '../GongYong/TuPianLL_frm', title: '文件预览', data: { ImageURLS } }
  open('html/GongYong/Base_win', pageParam)
}

test('a preview shows the latest picture at its address, and until then the stored one with a note', async () => {
  await signIn(accounts.wardDoctor)
  const address = await uploadPicture('/icon-192.png')
  async function expectWidth(width: number) {
    openPreview([address, ...[2, 3, 4, 5].map(number => `${address}?page=${number}`)])
    await expect
      .poll(() => document.querySelector<HTMLImageElement>('.picture-pages img')?.naturalWidth)
      .toBe(width)
  }
  await expectWidth(192)
  // The user may read on without a connection.
  await expect.poll(() => isPictureStored(`${address}?page=4`)).toBe(true)
  await uploadPicture('/icon-512.png')
  await expectWidth(512)
  await expect.poll(() => document.querySelector('.tip')).toBeNull()

  const fetchSpy = vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}))
  onTestFinished(() => fetchSpy.mockRestore())
  await expectWidth(512)
  await shows('正在获取最新图片…')
  const requestedPages = fetchSpy.mock.calls.flatMap(([url]) => /me\.png(.*)/.exec(String(url))?.[1] ?? [])
  expect(requestedPages).toEqual(['', '?page=2', '?page=5'])

  fetchSpy.mockRejectedValue(new TypeError('offline'))
  await expectWidth(512)
  await shows('未能获取最新图片，显示的是以前保存的')
})

test('a closed preview fetches no further pages', async () => {
  const addresses = [1, 2, 3, 4, 5, 6].map(number => `http://documents.test/${number}.png`)
  let answerAll = () => {}
  const whenAnswered = new Promise<void>(resolve => (answerAll = resolve))
  const fetchSpy = vi.spyOn(window, 'fetch').mockImplementation(async () => {
    await whenAnswered
    return new Response('picture')
  })
  onTestFinished(() => fetchSpy.mockRestore())
  const countRequests = () => fetchSpy.mock.calls.filter(([url]) => addresses.includes(String(url))).length
  openPreview(addresses)
  await expect.poll(countRequests).toBe(4)
  open('empty')
  answerAll()
  await expect.poll(() => isPictureStored(addresses[2])).toBe(true)
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(countRequests()).toBe(4)
})
