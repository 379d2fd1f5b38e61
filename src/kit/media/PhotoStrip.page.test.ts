import { h, reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { oneAtATime } from '@/script/oneAtATime'
import { answerNext } from '@/shell/testAnswers'
import picture from '../pictures/picture.svg'
import { showPage } from '../testing'
import PhotoStrip from './PhotoStrip.vue'

const button = (name: string) => screen.getByRole('button', { name, exact: true })

async function addPicture() {
  answerNext('picture', picture)
  await button('添加图片').click()
  await button('相册').click()
}

test('a picture counts as soon as it is chosen; a save waits for it, and does not run if it fails', async () => {
  const pictures = reactive(['a.jpg'])
  let finishAdding = (_: boolean) => {}
  const add = (picturePath: string) =>
    new Promise<boolean>(
      resolve => (finishAdding = isKept => resolve(isKept && !!pictures.push(picturePath)))
    )
  const saved = vi.fn()
  showPage({
    setup() {
      const save = oneAtATime(async () => saved(pictures.length))
      return () => [
        h(PhotoStrip, { pictures, addPicture: add, maxPictureCount: 2 }),
        h('button', { onClick: () => save() }, '保存')
      ]
    }
  })
  const uploadStatus = screen.getByRole('status', { name: '正在上传' })

  await addPicture()
  await expect.element(uploadStatus).toBeVisible()
  await button('添加图片').click()
  await expect.element(screen.getByText('最多2张照片')).toBeVisible()
  await button('确定').click()

  await button('保存').click()
  await expect.element(screen.getByText('请稍候...')).toBeVisible()
  finishAdding(false)
  await expect.element(uploadStatus).not.toBeInTheDocument()
  await expect.element(screen.getByText('请稍候...')).not.toBeInTheDocument()
  expect(saved).not.toHaveBeenCalled()

  await addPicture()
  await expect.element(uploadStatus).toBeVisible()
  await button('保存').click()
  finishAdding(true)
  await expect.poll(() => saved.mock.calls).toEqual([[2]])
  await expect.element(button('查看图片 2')).toBeVisible()
})
