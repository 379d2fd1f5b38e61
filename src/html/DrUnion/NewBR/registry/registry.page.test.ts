import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { correctAlliancePatient, setAlliancePatient } from '@/kit/alliance/patient'
import { putFingerOn } from '@/kit/testing'
import { appService } from '@/script/api'
import type { AlliancePatientRecord } from '@/script/rows/registry'
import { settings } from '@/script/settings'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { toBlob } from '@/shell/media/pictures'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { startAlliance } from '../../../../../test/alliance'
import { answerMessage, flashes, isOnTop, lastButton, shows, tab, tap } from '../../../../../test/screen'
import { accounts } from '../../../../../test/app'
import { toPatientForm } from './parts/patientForm'

const { hospital, signIn, open, lastAsked, timesAsked } = await startAlliance()
await signIn(accounts.communityDoctor)
settings.cardRecognitionAddress = `${hospital.address}outside/icr/recognize_id_card`

const field = (label: string) => screen.getByPlaceholder(`请输入${label}`, { exact: true })

async function lookUp(number: string) {
  await field('身份证号').fill(number)
  await userEvent.tab()
}

test('the index finds its letter among 2,000 patients; a reload clears the filter and its bar', async () => {
  const patients = Array.from({ length: 2000 }, (_, patientNumber) => ({
    HuanZheID: patientNumber,
    XingMing: `患者${patientNumber}号`,
    PinYinMa: 'ABCDE'[Math.floor(patientNumber / 400)],
    BiaoQian: patientNumber % 3 ? null : '0||5',
    GuanZhu: patientNumber === 7 ? '1' : 0
  }))
  await hospital.answer('GetBingRenLB', patients, 2)
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await shows('患者0号')
  const touch = await putFingerOn(screen.getByLabelText('字母索引'))
  await expect.element(screen.getByText('患者800号')).toBeInViewport()
  await touch.move(0, 36)
  await expect.element(screen.getByText('患者1600号')).toBeInViewport()
  await touch.lift()
  expect(screen.getByRole('listitem').all().length).toBeLessThan(40)

  await field('姓名搜索').fill('者7号')
  await shows('仅显示了未关注的患者，请打开“我的关注”')
  await field('姓名搜索').fill('7号')
  await screen.getByRole('switch').click()
  await shows('患者7号')
  await expect.poll(() => screen.getByRole('listitem').all()).toHaveLength(1)
  sendEvent('getSaveUpadatePatient')
  await shows('患者0号')
  await expect.element(screen.getByRole('switch')).not.toBeChecked()
  await expect.element(field('姓名搜索')).toHaveValue('')
  await expect.poll(() => timesAsked('GetBingRenLB')).toBe(2)
})

test('a late lookup fills in nothing for another number; a new number clears filled-in texts', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  await hospital.answer('GetBingRenXQBYSFZH', [{ ShiFouCF: 0, BingRenXM: '先查的人' }], 1)
  await hospital.hold('GetBingRenXQBYSFZH')
  await lookUp('990101195001010011')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(1)
  const secondPerson = {
    ShiFouCF: '0',
    BingRenXM: '后查的人',
    ShouJiHao: 16300000001,
    JiaTingDZ: '槐荫路',
    JiuZhenKH: 'K2'
  }
  await hospital.answer('GetBingRenXQBYSFZH', [secondPerson], 1)
  await lookUp('990101195001010022')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(2)
  await hospital.release('GetBingRenXQBYSFZH', 1)
  await expect.element(field('姓名')).toHaveValue('后查的人')
  await hospital.release('GetBingRenXQBYSFZH', 0)

  await field('家庭地址').fill('清波巷')
  await lookUp('990101195001010033')
  await expect.poll(() => hospital.calls('GetBingRenXQBYSFZH')).toHaveLength(3)
  await hospital.release('GetBingRenXQBYSFZH', 2)
  await expect.element(lastButton(/性别/)).toHaveTextContent('男')
  await field('身份证号').fill('99010119500101003')
  await expect.element(lastButton(/性别/)).not.toHaveTextContent('男')
  await expect.element(field('年龄')).toHaveValue('')
  await lookUp('990101195001010033')
  await hospital.release('GetBingRenXQBYSFZH', 3)
  await expect.element(lastButton(/性别/)).toHaveTextContent('男')
  await expect.element(field('姓名')).toHaveValue('')
  await expect.element(field('手机号')).toHaveValue('')
  await field('姓名').fill('第三人')
  await field('手机号').fill('16300000003')
  await tap('保存')
  await expect
    .poll(() => lastAsked('SaveOrUpdateBingRenXX'))
    .toMatchObject({
      XingMing: '第三人',
      JiaTingDZ: '清波巷',
      ShenFenZH: '990101195001010033',
      JiuZhenKH: '',
      SheQuID: '9101'
    })
  await isOnTop('root')
})

test('a tap on 保存 right after typing the number saves the typed texts and what the lookup adds', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  await field('姓名').fill('王一')
  await field('手机号').fill('16300000004')
  await field('家庭地址').fill('槐荫路')
  await lookUp('99010119500101005')
  await flashes('身份证号填写有误！')
  const yearsSince1950 = new Date().getFullYear() - 1950
  const knownPerson = {
    ShiFouCF: 0,
    BingRenXM: '王一',
    XingBie: '女',
    NianLing: yearsSince1950,
    ShouJiHao: '旧',
    JiaTingDZ: '旧'
  }
  await hospital.answer('GetBingRenXQBYSFZH', [{ ...knownPerson, JiuZhenKH: 'K4' }], 1)
  await hospital.delay('GetBingRenXQBYSFZH', 300)
  await field('身份证号').fill('990101195001010055')
  await tap('保存')
  await isOnTop('root')
  expect(await lastAsked('SaveOrUpdateBingRenXX')).toMatchObject({
    XingMing: '王一',
    XingBie: '女',
    NianLing: String(yearsSince1950),
    ShouJiHao: '16300000004',
    JiaTingDZ: '槐荫路',
    JiuZhenKH: 'K4'
  })
})

test('a newborn registered with the number of its mother does not get her card', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  const mother = {
    ShiFouCF: 0,
    BingRenXM: '林一',
    XingBie: '女',
    NianLing: '30岁',
    ShouJiHao: '16300000006',
    JiaTingDZ: '槐荫路',
    JiuZhenKH: 'K6'
  }
  await hospital.answer('GetBingRenXQBYSFZH', [mother], 1)
  await lookUp('990101199501010066')
  await expect.element(field('姓名')).toHaveValue('林一')
  await field('姓名').fill('林小宝')
  await field('年龄').fill('20天')
  await tap('保存')
  await isOnTop('root')
  expect(await lastAsked('SaveOrUpdateBingRenXX')).toMatchObject({ XingMing: '林小宝', JiuZhenKH: '' })
})

test('a check character typed as x is looked up as X, and as x if X finds nobody', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  await lookUp('99010119500101007x')
  await expect
    .poll(async () => (await hospital.calls('GetBingRenXQBYSFZH')).slice(-2).map(call => call.ShenFenZH))
    .toEqual(['99010119500101007X', '99010119500101007x'])
  await expect.element(field('身份证号')).toHaveValue('99010119500101007X')
})

test('a save that waits for the lookup stops if the number is registered for another name', async () => {
  open('html/DrUnion/NewBR/AddPatientContainer')
  await field('姓名').fill('王一')
  await tap(/性别/, '男')
  await field('年龄').fill('76')
  await field('手机号').fill('16300000006')
  await field('家庭地址').fill('槐荫路')
  const previousCount = await timesAsked('SaveOrUpdateBingRenXX')
  await hospital.answer('GetBingRenXQBYSFZH', [{ ShiFouCF: 0, BingRenXM: '李二' }], 1)
  await field('身份证号').fill('990101195001010066')
  await tap('保存')
  await flashes('该身份证号登记的姓名是李二，请核对')
  expect(await timesAsked('SaveOrUpdateBingRenXX')).toBe(previousCount)
  await tap('保存')
  await isOnTop('root')
  expect(await lastAsked('SaveOrUpdateBingRenXX')).toMatchObject({ XingMing: '王一' })
})

test('a patient is added from a card, whose picture is then deleted', async () => {
  async function photographCard() {
    const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 900 })
    canvas.getContext('2d')
    await files.write('image/card.jpg', await toBlob(canvas, 'image/jpeg'))
    answerNext('picture', files.toLocalPath('image/card.jpg'))
    await screen.getByLabelText('拍照').click()
    await tap('相册')
  }
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await tap('新增')
  await field('手机号').fill('16300000000')
  await photographCard()
  // Tapped before the picture is ready for cropping.
  while (!lastButton('使用原图').query()) await new Promise(requestAnimationFrame)
  ;(lastButton('使用原图').element() as HTMLElement).click()
  await shows('不能识别身份证照片,请重新操作')
  await photographCard()
  await tap('裁剪')
  await expect.element(field('姓名')).toHaveValue('禾秀兰')
  await tap('糖尿病', '肿瘤', '保存')
  await isOnTop('NewMyPatientList_win')
  await expect.poll(() => files.list('image')).toEqual([])
})

test('a patient is changed, followed and removed', async () => {
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await field('姓名搜索').fill('禾秀')
  await hospital.fail('GetBingRenXQ', { refuse: '系统维护中' }, 1)
  await tap(/禾秀兰/)
  await answerMessage('系统维护中')
  expect(lastButton('保存修改').query()).toBeNull()
  await hospital.answer('GetBingRenXQ', [], 1)
  await tap('加载失败，点击重试')
  await expect.poll(() => timesAsked('GetBingRenXQ')).toBe(2)
  await tap('加载失败，点击重试')
  await expect.element(field('手机号')).toHaveValue('16300000000')
  await tab('门诊记录').click()
  await expect.poll(() => hospital.calls('GetMenZhenXX')).toHaveLength(1)
  await tab('基本信息').click()
  const ShenFenZH = '990101195001010044'
  await field('身份证号').fill(ShenFenZH)
  await field('姓名').first().fill('禾秀蓝')
  await tap('糖尿病', '其他', '保存修改')
  await shows('修改成功！')
  correctAlliancePatient({ ...toPatientForm(), HuanZheID: 'another' })
  expect(await lastAsked('SaveOrUpdateBingRenXX')).toMatchObject({ XingBie: '女', BiaoQian: '4||5' })
  await shows('禾秀蓝的信息')
  await expect.poll(() => lastAsked('GetMenZhenXX')).toEqual({ ShenFenZH })
  await tab('住院记录').click()
  await expect.poll(() => lastAsked('GetZhuYuanList')).toEqual({ ShenFenZH })
  await tab('基本信息').click()

  await tap('关注')
  await expect.element(lastButton('取消关注')).toBeVisible()
  await tap('删除患者', '确定')
  await isOnTop('NewMyPatientList_win')
  await field('姓名搜索').fill('禾秀')
  await screen.getByRole('switch').click()
  await shows('暂无数据,请先添加患者')
})

test('a phone number and a tag that a colleague has entered meanwhile stay when the address is saved', async () => {
  const { post } = appService
  const previousCount = await timesAsked('SaveOrUpdateBingRenXX')
  const [patient]: AlliancePatientRecord[] = (await post('GetBingRenLB', { SheQuID: '9101' }))!
  setAlliancePatient(patient)
  open('html/DrUnion/NewBR/BingRenJBXX')
  await expect.element(field('手机号')).toHaveValue(patient.ShouJiHao)
  const colleagueChanges = { ShouJiHao: '16300000009', BiaoQian: `${patient.BiaoQian}||3` }
  await post('SaveOrUpdateBingRenXX', {
    ...toPatientForm(patient),
    HuanZheID: patient.HuanZheID,
    SheQuID: '',
    ...colleagueChanges
  })
  await field('家庭地址').fill('清波巷')
  await hospital.fail('GetBingRenXQ', { refuse: '系统维护中' }, 1)
  await tap('保存修改')
  await answerMessage('系统维护中')
  expect(await timesAsked('SaveOrUpdateBingRenXX')).toBe(previousCount + 1)
  await tap('保存修改')
  await flashes('修改成功！')
  expect(await lastAsked('SaveOrUpdateBingRenXX')).toMatchObject({ ...colleagueChanges, JiaTingDZ: '清波巷' })
})

test('stays and visits are requested from their own hospital, without data of the record before', async () => {
  storage.set('Empi', 'somebody else')
  setAlliancePatient({ HuanZheID: '6', XingMing: '禾秀兰', ShenFenZH: '990101195001010011' })
  const partnerStay = { ZhuYuanID: '77', ZhuYuanKS: '老年科', ZhuYuanYY: '桐川市人民医院北湖分院' }
  const unreachableStay = { ZhuYuanID: '78', ZhuYuanKS: '骨科', ZhuYuanYY: '澄江医院' }
  await hospital.answer('GetZhuYuanList', [unreachableStay, partnerStay], 1)
  const dischargedBooking = {
    ID: 5,
    LiShiJLLX: '住院',
    ZhuangTai: '已出院',
    TiaoZhuanLX: '1',
    YuYueYY: '北湖分院'
  }
  await hospital.answer('GetBingRenYYXX', [{ BingRenYYXXList: [dischargedBooking] }], 1)
  open('html/DrUnion/NewBR/BingRenXX')
  await tab('住院记录').click()
  await tap(/骨科/)
  await flashes('无法在此打开澄江医院的病历')
  await tap(/老年科/)
  expect((['病人ID', '病人姓名', 'Empi'] as const).map(storage.get)).toEqual(['77', '禾秀兰', ''])
  await expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject({ BingRenID: '77', HospitalID: '0010' })
  await tap('返回')

  const visit = { JiuZhenID: 'v7', JiuZhenKS: '疼痛科', JiuZhenYY: partnerStay.ZhuYuanYY }
  const visitWithoutHospital = { JiuZhenID: 'v8', JiuZhenKS: '皮肤科', JiuZhenYY: null }
  await hospital.answer('GetMenZhenXX', [visitWithoutHospital, visit], 1)
  await hospital.answer('GetJiuZhenXQ', [{ ZhuSu: '<p>腰痛3天</p>', XianBingShi: '血钾<3.0' }], 1)
  await tab('门诊记录').click()
  await tap(/皮肤科/)
  await flashes('无法在此打开未注明医院的病历')
  await tap(/疼痛科/)
  for (const text of ['腰痛3天', '血钾<3.0'])
    await expect.element(screen.getByText(text, { exact: true })).toBeVisible()
  expect(await lastAsked('GetJiuZhenXQ')).toEqual({ JiuZhenID: 'v7', HospitalID: '0010' })
  await tab('检验').click()
  await expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject({ JiuZhenID: 'v7', HospitalID: '0010' })
  await tap('返回')

  await tab('历史预约').click()
  await tap(/已出院/)
  await shows('获取病人失败,请重试。')
  await hospital.answer('GetRuYuanSQXQ', [{ BingRenID: '9', HospitalID: '0010', YuYueYY: '别的医院' }], 1)
  await tap(/已出院/)
  await isOnTop('BingRenZYMX')
  expect((['住院病人_ID', '住院病人_医院ID', '住院病人_医院名称'] as const).map(storage.get)).toEqual([
    '9',
    '0010',
    '北湖分院'
  ])
})

test('a baby registered with its mother’s number: her visits and stays don’t open as its own', async () => {
  const baby = { HuanZheID: 'b', XingMing: '王小宝', NianLing: '8月', ShenFenZH: '990101199001010022' }
  await hospital.answer('GetBingRenLB', [baby], 1)
  await hospital.answer('GetMenZhenXX', [
    { JiuZhenID: 'v9', JiuZhenKS: '妇科', JiuZhenYY: '云溪市人民医院', BingRenXM: '王芳' },
    { JiuZhenID: 'v8', JiuZhenKS: '产前门诊', JiuZhenYY: '云溪市人民医院' }
  ])
  await hospital.answer('GetZhuYuanList', [
    { ZhuYuanID: '2601002', ZhuYuanKS: '产科', ZhuYuanYY: '云溪市人民医院' }
  ])
  await hospital.answer('GetZhuYuanBRXX', [{ NianLing: '36岁', XingBie: '女' }])
  open('html/DrUnion/NewBR/NewMyPatientList_win')
  await tap(/王小宝/)
  await tab('门诊记录').click()
  await shows('王芳')
  await tap(/妇科/)
  await shows('王芳-妇科-')
  await tap('返回', /产前门诊/)
  await shows('王小宝（或其母亲）-产前门诊-')
  await tap('返回')
  // What is booked next is for the baby.
  expect(storage.get('患者姓名')).toBe('王小宝')
  await tab('住院记录').click()
  await shows('按身份证号查询')
  await tap(/产科/)
  await shows('（母亲病历）')
})

test('the library of diagnoses is fetched once, and again when its file is broken', async () => {
  async function searchDiagnosis() {
    open('html/DrUnion/NewGY/ZhenDuanKuContainer')
    await shows('输入拼音首字母查找')
    await field('诊断拼音码').fill('zzz')
    await shows('没有找到')
    await field('诊断拼音码').fill('g x y')
    await shows('高血压病')
    await expect.poll(async () => (await files.read('ZhenDuanKu.txt'))?.text()).toContain('高血压病')
    await expect.poll(() => storage.get('ZhenDuanKuCached')).toBe(1)
    return timesAsked('GetYLTZhenDuanKu')
  }
  expect([await searchDiagnosis(), await searchDiagnosis()]).toEqual([1, 1])
  await files.write('ZhenDuanKu.txt', '[{"Zhen')
  expect(await searchDiagnosis()).toBe(2)
})
