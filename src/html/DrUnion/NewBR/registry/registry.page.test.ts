import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { finger } from '@/kit/testing'
import { settings } from '@/script/settings'
import { send } from '@/shell/events'
import { files } from '@/shell/files'
import { toBlob } from '@/shell/media/pictures'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../../test/app'
import { shows } from '../../../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.communityDoctor)
settings.cardRecognition = `${hospital.address}outside/icr/recognize_id_card`

const button = (name: string | RegExp) => screen.getByRole('button', { name }).last()
const field = (what: string) => screen.getByPlaceholder(`请输入${what}`, { exact: true })
const lastCall = async (action: string) => (await hospital.calls(action)).at(-1)

async function lookUp(number: string) {
  await field('身份证号').fill(number)
  await userEvent.tab()
}

test('the index finds its letter among 2,000 patients; a reload drops the filter', async () => {
  const patients = Array.from({ length: 2000 }, (_, n) => ({
    HuanZheID: n,
    XingMing: `患者${n}号`,
    PinYinMa: 'ABCDE'[Math.floor(n / 400)],
    BiaoQian: n % 3 ? null : '0||5',
    GuanZhu: n === 7 ? '1' : 0
  }))
  await hospital.answer('GetBingRenLB', patients, 2)
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await shows('患者0号')
  const index = await finger(screen.getByLabelText('字母索引').element())
  await expect.element(screen.getByText('患者800号')).toBeInViewport()
  await index.move(0, 36)
  await expect.element(screen.getByText('患者1600号')).toBeInViewport()
  await index.lift()
  expect(screen.getByRole('listitem').all().length).toBeLessThan(40)

  await screen.getByRole('switch').click()
  await shows('患者7号')
  expect(screen.getByRole('listitem').all()).toHaveLength(1)
  send('getSaveUpadatePatient')
  await shows('患者0号')
})

test('a late lookup fills in nobody for another number, and no hidden card number stays behind', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  await hospital.answer('GetBingRenXQBYSFZH', [{ ShiFouCF: 0, BingRenXM: '先查的人' }], 1)
  await hospital.hold('GetBingRenXQBYSFZH')
  await lookUp('990101195001010011')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(1)
  const second = {
    ShiFouCF: '0',
    BingRenXM: '后查的人',
    ShouJiHao: 16300000001,
    JiaTingDZ: '槐荫路',
    JiuZhenKH: 'K2'
  }
  await hospital.answer('GetBingRenXQBYSFZH', [second], 1)
  await lookUp('990101195001010022')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(2)
  await hospital.release('GetBingRenXQBYSFZH', 1)
  await expect.element(field('姓名')).toHaveValue('后查的人')
  await hospital.release('GetBingRenXQBYSFZH', 0)

  await lookUp('990101195001010033')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(3)
  await hospital.release('GetBingRenXQBYSFZH', 2)
  await expect.element(button(/性别/)).toHaveTextContent('男')
  await button('保存').click()
  await expect
    .poll(() => lastCall('SaveOrUpdateBingRenXX'))
    .toMatchObject({ XingMing: '后查的人', ShenFenZH: '990101195001010033', JiuZhenKH: '', SheQuID: '9101' })
  await expect.poll(() => topWindow().name).toBe('root')
})

test('a patient is added from a card, changed, followed and taken out', async () => {
  async function photograph(use: string) {
    const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 900 })
    canvas.getContext('2d')
    await files.write('image/card.jpg', await toBlob(canvas, 'image/jpeg'))
    answerNext('picture', files.localPath('image/card.jpg'))
    await screen.getByLabelText('拍照').click()
    await button('相册').click()
    await button(use).click()
  }
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await button('新增').click()
  await field('手机号').fill('16300000000')
  await photograph('使用原图')
  await shows('不能识别身份证照片,请重新操作')
  await photograph('裁剪')
  await expect.element(field('姓名')).toHaveValue('禾秀兰')
  await button('糖尿病').click()
  await button('肿瘤').click()
  await button('保存').click()
  await expect.poll(() => topWindow().name).toBe('NewMyPatientList_win')
  await expect.poll(() => files.list('image')).toEqual([])

  await field('姓名搜索').fill('禾秀')
  await hospital.fail('GetBingRenXQ', { refuse: '系统维护中' }, 1)
  await button(/禾秀兰/).click()
  await button('确定').click()
  expect(button('保存修改').query()).toBeNull()
  await button('加载失败，点击重试').click()
  await expect.element(field('手机号')).toHaveValue('16300000000')
  await button('糖尿病').click()
  await button('其他').click()
  await button('保存修改').click()
  await shows('修改成功！')
  expect(await lastCall('SaveOrUpdateBingRenXX')).toMatchObject({ XingBie: '女', BiaoQian: '4||5' })

  await button('关注').click()
  await expect.element(button('取消关注')).toBeVisible()
  await button('删除患者').click()
  await button('确定').click()
  await expect.poll(() => topWindow().name).toBe('NewMyPatientList_win')
  await screen.getByRole('switch').click()
  await shows('暂无数据,请先添加患者')
})

test('a stay opens with nothing of the record before it; a partner’s stay with the tapped hospital', async () => {
  storage.set('Empi', 'somebody else')
  setAlliancePatient({ XingMing: '禾秀兰' })
  await hospital.answer('GetZhuYuanList', [{ ZhuYuanID: '77', ZhuYuanKS: '老年科' }], 1)
  const stay = { ID: 5, LiShiJLLX: '住院', ZhuangTai: '已出院', TiaoZhuanLX: '1', YuYueYY: '北湖分院' }
  await hospital.answer('GetBingRenYYXX', [{ BingRenYYXXList: [stay] }], 1)
  open('html/DrUnion/NewBR/BingRenXX')
  await screen.getByRole('tab', { name: '住院记录' }).click()
  await button(/老年科/).click()
  expect(['病人ID', '病人姓名', 'Empi'].map(storage.get)).toEqual(['77', '禾秀兰', ''])
  await button('返回').click()

  await screen.getByRole('tab', { name: '历史预约' }).click()
  await button(/已出院/).click()
  await shows('获取病人失败,请重试。')
  await hospital.answer('GetRuYuanSQXQ', [{ BingRenID: '9', HospitalID: '0010', YuYueYY: '别的医院' }], 1)
  await button(/已出院/).click()
  await expect.poll(() => topWindow().name).toBe('BingRenZYMX')
  expect(['住院病人_ID', '住院病人_医院ID', '住院病人_医院名称'].map(storage.get)).toEqual([
    '9',
    '0010',
    '北湖分院'
  ])
})

test('the library of diagnoses is fetched once, and again when its file is broken', async () => {
  async function search() {
    open('html/DrUnion/NewGY/ZhenDuanKuContainer')
    await shows('输入拼音首字母查找')
    await field('诊断拼音码').fill('g x y')
    await shows('高血压病')
    await expect.poll(() => files.readText('ZhenDuanKu.txt')).toContain('高血压病')
    await expect.poll(() => storage.get('ZhenDuanKuCached')).toBe(1)
    return (await hospital.calls('GetYLTZhenDuanKu')).length
  }
  expect([await search(), await search()]).toEqual([1, 1])
  await files.write('ZhenDuanKu.txt', '[{"Zhen')
  expect(await search()).toBe(2)
})
