import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { drag, finger } from '@/kit/testing'
import { cachePath } from '@/shell/download'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { topWindow } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { answerMessage, buttonWith, isOnTop, lastButton, pressBack } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()
const [patient, other] = await enterWard()
const text = screen.getByPlaceholder('请输入患者备注…')

async function localFile(name: string) {
  await files.write(name, new Blob([name]))
  return files.localPath(name)
}
async function addPhoto() {
  answerNext('picture', await localFile('image/wound.jpg'))
  await buttonWith('添加图片说明').click()
  await buttonWith('相册').click()
}
async function newRemark() {
  open('html/Patient/HuanZheBZList_win', { title: '周*国(备注)' })
  await buttonWith('新增').click()
  await expect.element(text).toBeVisible()
}

test('a remark may be a clip alone but not blanks; a clip that is not on the phone is downloaded', async () => {
  await newRemark()
  await text.fill(' \n')
  await buttonWith('提交').click()
  await expect.element(screen.getByText('请添加患者备注！')).toBeVisible()
  await buttonWith('确定').click()
  await expect.element(buttonWith('确定')).not.toBeInTheDocument()

  answerNext('recording', { path: await localFile('hzbz1.amr'), duration: 30.2 })
  const held = await finger(buttonWith('按住说话'))
  await expect.element(screen.getByText('语音录入中')).toBeVisible()
  await held.move(0, -200)
  await held.lift()
  await expect.element(buttonWith(/时长\s+0:30/)).toBeVisible()
  await buttonWith('提交').click()
  await expect.element(screen.getByText(/添加$/)).toBeVisible()
  await expect.element(text).not.toBeInTheDocument()

  answerNext('play', 'failed')
  answerNext('play', 'ended')
  await buttonWith(/时长/).click()
  const [{ WenJianLJ }] = (await lastAsked('SaveBingRenBZ'))!.BeiZhuFJs
  await expect.poll(async () => (await files.read(cachePath(WenJianLJ)))?.text()).toBe('hzbz1.amr')
  await expect.element(buttonWith(/时长/)).toHaveAttribute('aria-pressed', 'false')

  await drag(screen.getByRole('article'), -120)
  await buttonWith('删除').click()
  await buttonWith('确定').click()
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
})

test('a clip that failed to upload need not be spoken again', async () => {
  await newRemark()
  await hospital.fail('UploadBingRenBZFJ', { refuse: '空间不足' }, 2)
  answerNext('recording', { path: await localFile('hzbz2.amr'), duration: 5 })
  const held = await finger(buttonWith('按住说话'))
  await expect.element(screen.getByText('语音录入中')).toBeVisible()
  await held.lift()
  await answerMessage('空间不足')
  await expect.element(screen.getByText('是否重试')).toBeVisible()
  await pressBack()
  await answerMessage('空间不足')
  await answerMessage('是否重试', '重试')
  await expect.element(buttonWith(/时长\s+0:05/)).toBeVisible()
})

test('a finger that moves before the recording has begun records nothing', async () => {
  await newRemark()
  await expect.poll(() => document.querySelector('.shield')).toBeNull()
  const bar = buttonWith('按住说话').element()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const held = await finger(bar)
  await held.move(60)
  await new Promise(requestAnimationFrame)
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(screen.getByText('语音录入中').query()).toBeNull()
  await held.lift()
})

test('leaving while a picture uploads asks first', async () => {
  await newRemark()
  await hospital.hold('UploadBingRenBZFJ')
  await addPhoto()
  await expect.element(screen.getByLabelText('正在上传')).toBeVisible()
  await lastButton('返回').click()
  await answerMessage('备注尚未提交')
  await isOnTop('HuanZheBZList_win')
  await hospital.release('UploadBingRenBZFJ', 0)
})

test('"提交" waits for an upload, stops when one fails, and loses nothing to a failed save', async () => {
  await newRemark()
  await text.fill('切口渗液')
  const saves = (await hospital.calls('SaveBingRenBZ')).length
  await hospital.hold('UploadBingRenBZFJ')
  await hospital.fail('UploadBingRenBZFJ', { refuse: '空间不足' })
  for (const upload of [0, 1]) {
    await addPhoto()
    await buttonWith('提交').click()
    await expect.element(screen.getByText('请稍候...')).toBeVisible()
    expect(await hospital.calls('SaveBingRenBZ')).toHaveLength(saves)
    if (upload) await hospital.fail('SaveBingRenBZ', { refuse: '维护中' })
    await hospital.release('UploadBingRenBZFJ', upload)
    await expect.element(screen.getByText(upload ? '维护中' : '空间不足')).toBeVisible()
    await buttonWith('确定').click()
  }
  await buttonWith('提交').click()
  await expect.element(screen.getByAltText('备注图片')).toBeVisible()
  expect(await lastAsked('SaveBingRenBZ')).toMatchObject({
    BingRenZYID: patient.BingRenID,
    BeiZhu: '切口渗液',
    BeiZhuFJs: [{ LeiXing: 1, wjlj: files.localPath('image/wound.jpg') }]
  })
})

const drafts = () => storage.keys().filter((key): key is `typed ${string}` => key.startsWith('typed '))

test('a remark that was being written when the app ended is restored, for its own patient alone', async () => {
  await newRemark()
  await text.fill('切口渗液')
  await addPhoto()
  await expect.poll(() => JSON.stringify(storage.get(drafts()[0]!))).toMatch(/切口渗液.*wound/)
  const [key] = drafts()
  const typed = storage.get(key)!
  await lastButton('返回').click()
  await answerMessage('备注尚未提交')
  await expect.poll(drafts).toEqual([])

  const hour = 3_600_000
  for (const [owner, hours, words] of [
    [other, 1, ''],
    // A twin of the same name.
    [{ ...patient, YingErID: '2' }, 1, ''],
    [patient, 13, ''],
    [patient, 1, '切口渗液']
  ] as const) {
    open('empty')
    setPatient(owner)
    storage.set(key, { ...typed, at: Date.now() - hours * hour })
    await newRemark()
    await expect.element(text).toHaveValue(words)
  }
  await answerMessage('已恢复上次离开时的内容')
  await expect.element(buttonWith('查看图片 1')).toBeVisible()
})

test('a late save of one remark leaves the draft of the next', async () => {
  open('empty')
  await newRemark()
  await text.fill('切口渗液')
  await hospital.hold('SaveBingRenBZ', 1)
  await buttonWith('提交').click()
  const former = topWindow()
  await expect.poll(() => former.saves).toBe(1)
  await pressBack()
  await answerMessage('正在保存', '离开')
  await newRemark()
  await text.fill('体温38.9')
  await hospital.release('SaveBingRenBZ', 0)
  await expect.poll(() => former.saves).toBe(0)
  expect(drafts().map(key => storage.get(key))).toMatchObject([{ form: { text: '体温38.9' } }])
})
