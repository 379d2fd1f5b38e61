import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { drag, putFingerOn } from '@/kit/testing'
import { cachePathOf } from '@/shell/download'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { topWindow } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { answerMessage, buttonWith, isOnTop, lastButton, pressBack } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()
const [patient, otherPatient] = await enterWard()
const remarkField = screen.getByPlaceholder('请输入患者备注…')

async function createLocalFile(name: string) {
  await files.write(name, new Blob([name]))
  return files.toLocalPath(name)
}
async function addPhoto() {
  answerNext('picture', await createLocalFile('image/wound.jpg'))
  await buttonWith('添加图片说明').click()
  await buttonWith('相册').click()
}
async function openNewRemark() {
  open('html/Patient/HuanZheBZList_win', { title: '周*国(备注)' })
  await buttonWith('新增').click()
  await expect.element(remarkField).toBeVisible()
}

test('a remark may be a clip alone but not blanks; a clip that is not on the phone is downloaded', async () => {
  await openNewRemark()
  await remarkField.fill(' \n')
  await buttonWith('提交').click()
  await expect.element(screen.getByText('请添加患者备注！')).toBeVisible()
  await buttonWith('确定').click()
  await expect.element(buttonWith('确定')).not.toBeInTheDocument()

  answerNext('recording', { path: await createLocalFile('hzbz1.amr'), duration: 30.2 })
  const heldFinger = await putFingerOn(buttonWith('按住说话'))
  await expect.element(screen.getByText('语音录入中')).toBeVisible()
  await heldFinger.move(0, -200)
  await heldFinger.lift()
  await expect.element(buttonWith(/时长\s+0:30/)).toBeVisible()
  await buttonWith('提交').click()
  await expect.element(screen.getByText(/添加$/)).toBeVisible()
  await expect.element(remarkField).not.toBeInTheDocument()

  answerNext('play', 'failed')
  answerNext('play', 'ended')
  await buttonWith(/时长/).click()
  const [{ WenJianLJ }] = (await lastAsked('SaveBingRenBZ'))!.BeiZhuFJs
  await expect.poll(async () => (await files.read(cachePathOf(WenJianLJ)))?.text()).toBe('hzbz1.amr')
  await expect.element(buttonWith(/时长/)).toHaveAttribute('aria-pressed', 'false')

  await drag(screen.getByRole('article'), -120)
  await buttonWith('删除').click()
  await buttonWith('确定').click()
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
})

test('a clip that failed to upload need not be spoken again', async () => {
  await openNewRemark()
  await hospital.fail('UploadBingRenBZFJ', { refuse: '空间不足' }, 2)
  answerNext('recording', { path: await createLocalFile('hzbz2.amr'), duration: 5 })
  const heldFinger = await putFingerOn(buttonWith('按住说话'))
  await expect.element(screen.getByText('语音录入中')).toBeVisible()
  await heldFinger.lift()
  await answerMessage('空间不足')
  await expect.element(screen.getByText('是否重试')).toBeVisible()
  await pressBack()
  await answerMessage('空间不足')
  await answerMessage('是否重试', '重试')
  await expect.element(buttonWith(/时长\s+0:05/)).toBeVisible()
})

test('a finger that moves before the recording has begun records nothing', async () => {
  await openNewRemark()
  await expect.poll(() => document.querySelector('.shield')).toBeNull()
  const talkButton = buttonWith('按住说话').element()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const heldFinger = await putFingerOn(talkButton)
  await heldFinger.move(60)
  await new Promise(requestAnimationFrame)
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(screen.getByText('语音录入中').query()).toBeNull()
  await heldFinger.lift()
})

test('leaving while a picture uploads asks first', async () => {
  await openNewRemark()
  await hospital.hold('UploadBingRenBZFJ')
  await addPhoto()
  await expect.element(screen.getByLabelText('正在上传')).toBeVisible()
  await lastButton('返回').click()
  await answerMessage('备注尚未提交')
  await isOnTop('HuanZheBZList_win')
  await hospital.release('UploadBingRenBZFJ', 0)
})

test('"提交" waits for an upload, stops when one fails, and loses nothing to a failed save', async () => {
  await openNewRemark()
  await remarkField.fill('切口渗液')
  const previousCount = (await hospital.calls('SaveBingRenBZ')).length
  await hospital.hold('UploadBingRenBZFJ')
  await hospital.fail('UploadBingRenBZFJ', { refuse: '空间不足' })
  for (const uploadIndex of [0, 1]) {
    await addPhoto()
    await buttonWith('提交').click()
    await expect.element(screen.getByText('请稍候...')).toBeVisible()
    expect(await hospital.calls('SaveBingRenBZ')).toHaveLength(previousCount)
    if (uploadIndex) await hospital.fail('SaveBingRenBZ', { refuse: '维护中' })
    await hospital.release('UploadBingRenBZFJ', uploadIndex)
    await expect.element(screen.getByText(uploadIndex ? '维护中' : '空间不足')).toBeVisible()
    await buttonWith('确定').click()
  }
  await buttonWith('提交').click()
  await expect.element(screen.getByAltText('备注图片')).toBeVisible()
  expect(await lastAsked('SaveBingRenBZ')).toMatchObject({
    BingRenZYID: patient.BingRenID,
    BeiZhu: '切口渗液',
    BeiZhuFJs: [{ LeiXing: 1, wjlj: files.toLocalPath('image/wound.jpg') }]
  })
})

const draftKeys = () => storage.keys().filter((key): key is `typed ${string}` => key.startsWith('typed '))

test('a remark that was being written when the app ended is restored, for its own patient alone', async () => {
  await openNewRemark()
  await remarkField.fill('切口渗液')
  await addPhoto()
  await expect.poll(() => JSON.stringify(storage.get(draftKeys()[0]!))).toMatch(/切口渗液.*wound/)
  const [key] = draftKeys()
  const storedDraft = storage.get(key)!
  await lastButton('返回').click()
  await answerMessage('备注尚未提交')
  await expect.poll(draftKeys).toEqual([])

  const hourInMs = 3_600_000
  for (const [openedPatient, hours, expectedText] of [
    [otherPatient, 1, ''],
    // A twin of the same name.
    [{ ...patient, YingErID: '2' }, 1, ''],
    [patient, 13, ''],
    [patient, 1, '切口渗液']
  ] as const) {
    open('empty')
    setPatient(openedPatient)
    storage.set(key, { ...storedDraft, at: Date.now() - hours * hourInMs })
    await openNewRemark()
    await expect.element(remarkField).toHaveValue(expectedText)
  }
  await answerMessage('已恢复上次离开时的内容')
  await expect.element(buttonWith('查看图片 1')).toBeVisible()
})

test('a late save of one remark leaves the draft of the next', async () => {
  open('empty')
  await openNewRemark()
  await remarkField.fill('切口渗液')
  await hospital.hold('SaveBingRenBZ', 1)
  await buttonWith('提交').click()
  const previousWindow = topWindow()
  await expect.poll(() => previousWindow.pendingSaveCount).toBe(1)
  await pressBack()
  await answerMessage('正在保存', '离开')
  await openNewRemark()
  await remarkField.fill('体温38.9')
  await hospital.release('SaveBingRenBZ', 0)
  await expect.poll(() => previousWindow.pendingSaveCount).toBe(0)
  expect(draftKeys().map(key => storage.get(key))).toMatchObject([{ form: { text: '体温38.9' } }])
})
