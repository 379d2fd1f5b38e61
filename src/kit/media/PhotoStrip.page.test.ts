import { defineComponent, h, reactive, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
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

test('a picture counts from its choice on, and a save can wait until it has arrived', async () => {
  const pictures = reactive(['a.jpg'])
  const strip = ref<InstanceType<typeof PhotoStrip>>()
  let arrive = () => {}
  const add = (chosen: string) =>
    new Promise<void>(resolve => (arrive = () => resolve(void pictures.push(chosen))))
  showPage(defineComponent(() => () => h(PhotoStrip, { ref: strip, pictures, add, most: 2 })))

  await addPicture()
  await expect.element(screen.getByRole('status', { name: '正在上传' })).toBeVisible()
  await button('添加图片').click()
  await expect.element(screen.getByText('最多2张照片')).toBeVisible()
  await button('确定').click()

  const saved = vi.fn()
  const saving = strip.value!.finished().then(saved)
  await Promise.resolve()
  expect(saved).not.toHaveBeenCalled()
  arrive()
  await saving
  await expect.element(button('查看图片 2')).toBeVisible()
  expect(screen.getByRole('status').query()).toBeNull()
})
