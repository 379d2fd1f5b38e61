import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { button, flashes, isOnTop, shows, tab, tap } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const openCase = (病历ID: string) =>
  open('html/MedicalRecords/MedicalRecordsXxContainer', { 病历ID, 病历title: '病例' })
const commentCount = () => screen.getByRole('article').elements().length

test('a like counts once it is saved; a case that does not say whether the user has liked it takes none', async () => {
  const caseFields = { BiaoTi: '病例', DianZanShu: '9' }
  const cases = [
    { ...caseFields, BingLiID: '1', ShiFouDZ: 0 },
    { ...caseFields, BingLiID: '2' }
  ]
  // The list is loaded twice, because a refused save reloads it.
  await hospital.answer('GetBingLiLB', cases, 2)
  open('html/MedicalRecords/MedicalRecordsContainer')
  const likeButtons = screen.getByRole('button', { name: '点赞' })
  await expect.element(likeButtons.nth(1)).toBeDisabled()
  await hospital.fail('SaveBingLiDZ', { refuse: '点赞失败' })
  await likeButtons.first().click()
  await tap('确定')
  await likeButtons.first().click()
  await expect.element(likeButtons.first()).toHaveTextContent('10')
  await likeButtons.first().click()
  await expect.element(likeButtons.first()).toHaveTextContent('9')
  expect(await hospital.calls('CancelBingLiDZ')).toEqual([{ BingLiID: '1' }])
})

test('a case found by its code becomes a favourite; the list of favourites reloads when it is removed', async () => {
  open('html/MedicalRecords/MedicalRecordsContainer')
  await tab('病例库').click()
  await screen.getByPlaceholder('请输入搜索内容').fill('i21')
  await tap('搜索', /^以上腹痛起病/, '收藏')
  await flashes('收藏成功')
  await screen.getByAltText('辅助检查图片2').click()
  await isOnTop('PictureShowContainer')
  expect(topWindow().pageParam).toEqual({
    图片URL: [expect.any(String), expect.any(String)],
    当前图片下标: 1
  })

  await hospital.answer('GetBingLiLB', [])
  open('html/MedicalRecords/MedicalRecordsContainer')
  await tab('我的收藏').click()
  await tap(/^以上腹痛起病/, '取消收藏')
  await expect.poll(() => document.querySelectorAll('[role=listitem]').length).toBe(0)
})

test('comments load page by page, show as plain text, and only the user’s own can be deleted', async () => {
  openCase('2')
  await expect.poll(commentCount).toBe(10)
  await tap('更多评论')
  await expect.poll(commentCount).toBe(12)
  await expect.element(button('更多评论')).not.toBeInTheDocument()
  await tap('评论')
  await shows('请先输入评论内容！')
  await tap('确定')

  const commentField = screen.getByPlaceholder('写下您的评论')
  await commentField.fill('<b>学习了</b>')
  await hospital.hold('SaveBingLiPL', 1)
  await tap('评论')
  await commentField.fill('请问')
  await hospital.release('SaveBingLiPL', 0)
  const ownComment = screen.getByRole('article').filter({ hasText: '<b>学习了</b>' })
  await expect.element(ownComment).toHaveTextContent('138****1111')
  await expect.element(commentField).toHaveValue('请问')
  await expect.element(screen.getByLabelText('评论数')).toHaveTextContent('13')
  const otherComments = screen.getByRole('article').filter({ hasNotText: '138****1111' })
  expect(otherComments.getByRole('button').elements()).toEqual([])
  await ownComment.getByRole('button', { name: '删除' }).click()
  await tap('确定')
  await shows('评论删除成功')
  await tap('确定')
  await expect.element(ownComment).not.toBeInTheDocument()
  await expect.element(screen.getByLabelText('评论数')).toHaveTextContent('12')
})

test('comments that failed to load are requested again before the page says that there are no more', async () => {
  await hospital.fail('GetBingLiPLLB', { refuse: '评论暂不可用' })
  openCase('1')
  await tap('确定')
  await hospital.answer('GetBingLiPLLB', [{ PingLunNR: '迟到的评论' }])
  await tap('更多评论')
  await shows('没有更多评论')
  await tap('确定')
  await shows('迟到的评论')
})

test('scripts in a section never run, and a tap searches an outside site for its text', async () => {
  await hospital.answer('GetBingLiMX', [
    {
      ZhiLiao: '<b onclick="document.title=1">补液&抗凝</b><br><a href="https://example.org/">指南</a>',
      ZhenDuanLB: '['
    }
  ])
  openCase('1')
  await shows('补液&抗凝')
  expect(document.querySelector('[onclick]')).toBeNull()
  addEventListener('click', event => event.preventDefault(), { once: true })
  await screen.getByText('指南').click()
  expect(document.querySelector('iframe')).toBeNull()
  await screen.getByText('补液&抗凝').click()
  await expect
    .poll(() => document.querySelector('iframe')?.src)
    .toContain(`/se?wd=${encodeURIComponent('补液&抗凝')}`)
})
