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
  let arrive = (_: boolean) => {}
  const add = (chosen: string) =>
    new Promise<boolean>(resolve => (arrive = isKept => resolve(isKept && !!pictures.push(chosen))))
  const saved = vi.fn()
  showPage({
    setup() {
      const save = oneAtATime(async () => saved(pictures.length))
      return () => [
        h(PhotoStrip, { pictures, add, limit: 2 }),
        h('button', { onClick: () => save() }, '保存')
      ]
    }
  })
  const coming = screen.getByRole('status', { name: '正在上传' })

  await addPicture()
  await expect.element(coming).toBeVisible()
  await button('添加图片').click()
  await expect.element(screen.getByText('最多2张照片')).toBeVisible()
  await button('确定').click()

  await button('保存').click()
  await expect.element(screen.getByText('请稍候...')).toBeVisible()
  arrive(false)
  await expect.element(coming).not.toBeInTheDocument()
  await expect.element(screen.getByText('请稍候...')).not.toBeInTheDocument()
  expect(saved).not.toHaveBeenCalled()

  await addPicture()
  await expect.element(coming).toBeVisible()
  await button('保存').click()
  arrive(true)
  await expect.poll(() => saved.mock.calls).toEqual([[2]])
  await expect.element(button('查看图片 2')).toBeVisible()
})
