import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setTargetHospital } from '@/kit/alliance/flow'
import { appService } from '@/script/api'
import { getAddedDate } from '@/script/dates'
import { asText } from '@/script/serviceValue'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { closeThisWindow, openWindow, topWindow } from '@/shell/windows'
import { startAlliance } from './alliance'
import { accounts } from './app'
import { twoCampusDoctor } from './lists'
import { answerMessage, fill, isOnTop, lastButton, row, shows, tab, tap } from './screen'

const { hospital, signIn, open, begin, lastAsked, resumeAt } = await startAlliance()

const day = getAddedDate(3)
async function chooseDay(line: RegExp) {
  answerNext('date', day)
  await tap(line)
}
/** The number behind the title of a tab. */
async function countOf(title: string) {
  const counted = tab(new RegExp(`${title}\\(`))
  await expect.element(counted).toBeVisible()
  return Number(/\d+/.exec(counted.element().textContent)![0])
}

/** The patient of the first three tests. */
let name: string

test('the community doctor applies', async () => {
  await signIn(accounts.communityDoctor)
  await hospital.fail('GetBingRenXQ', { status: 500 }, 1)
  await begin('住院申请', '云溪市人民医院', 1)
  await tap('加载失败，点击重试')
  name = asText(storage.get('患者姓名'))
  await expect.element(screen.getByText(/^(父母|配偶|子女)$/)).toBeVisible()
  await tap('申请')
  await shows('期望住院时间不能为空！')
  // In December it is easy to choose January without changing the year.
  answerNext('date', getAddedDate(-360))
  await tap(/期望住院时间/)
  await answerMessage('已过，确定选这一天吗？', '取消')
  await expect.element(lastButton(/期望住院时间/)).toHaveTextContent('选择时间')
  await chooseDay(/期望住院时间/)
  await fill('请输入临床诊断...', '  ')
  await tap('申请')
  await shows('临床诊断不能为空！')
  await fill('请输入临床诊断...', '心力衰竭')
  await hospital.fail('SaveRuYuanSQ', { refuse: '系统繁忙' }, 1)
  await tap('申请')
  await answerMessage('系统繁忙')
  await tap('申请')
  await isOnTop('MyPatientListContainer')
  const application = await lastAsked('SaveRuYuanSQ')
  expect(application).toMatchObject({
    XingMing: name,
    YiYuanID: '0020',
    SheQuID: '9101',
    LinChuangZD: '心力衰竭',
    RuYuanBQ: '',
    RuYuanKS: '',
    JiuZhenKH: ''
  })
  expect(Object.keys(application!)).toHaveLength(23)
})

test('the hospital doctor confirms', async () => {
  await signIn(accounts.wardDoctor)
  storage.set('TargetHospitalID', '0009')
  open('html/DrUnion/NewZY/InHospitalCheck_win', { title: '住院审核' })
  const [waiting, confirmed] = [await countOf('已预约'), await countOf('已确认')]
  await row(name).first().click()
  await tap('拒绝')
  await answerMessage('拒绝时备注栏不能为空')
  await tap('确认')
  await answerMessage('科室不能为空')
  await tap(/选择科室/)
  await fill('请输入科室名称搜索', 'xxg')
  await expect.element(lastButton('消化内科')).not.toBeInTheDocument()
  await tap('心血管内科', '确认')
  await expect.element(tab(`已预约(${waiting - 1})`)).toBeVisible()
  await expect.element(tab(`已确认(${confirmed + 1})`)).toBeVisible()
  expect(await lastAsked('GetShenQingKSLB')).toEqual({ JiGouDM: '0020', YiYuanID: '0020' })
  expect(await lastAsked('SaveRuYuanSH')).toMatchObject({
    RuYuanKSID: '10010101',
    YuYueZYSJ: day,
    ChuangWei: ''
  })
})

test('the community doctor sees it confirmed', async () => {
  await signIn(accounts.communityDoctor)
  open('html/DrUnion/NewZY/MyZhuYuanYyList')
  await tab('已确认').click()
  await row(name).filter({ hasText: '已确认' }).first().click()
  await shows('林知远')
  await shows('6A病区')
  await expect.element(lastButton('取消申请')).not.toBeInTheDocument()
})

test('a cancelled application moves to its tab, and a refused one tells why', async () => {
  await signIn(accounts.communityDoctor)
  open('html/DrUnion/NewZY/MyZhuYuanYyList')
  const first = screen.getByRole('listitem').first()
  await expect.element(first).toBeVisible()
  const name = first.element().querySelector('b')!.textContent
  await first.click()
  await tap('取消申请', '确定')
  await isOnTop('MyZhuYuanYyList')
  await expect.element(row(name)).not.toBeInTheDocument()
  await tab('取消/拒绝').click()
  await expect.element(row(name)).toHaveTextContent('已取消')
  await row('已拒绝').first().click()
  await shows('建议')
})

test('no application is sent while the registry answers with two patients', async () => {
  await hospital.answer('GetBingRenXQ', [{ XingMing: '王一' }, { XingMing: '王二' }], 1)
  await begin('住院申请', '云溪市人民医院', 1)
  await tap('申请')
  await shows('姓名不能为空！')
})

test("a referral is sent from the user's own hospital and accepted only with a bed", async () => {
  await signIn(accounts.wardDoctor)
  storage.set('TargetHospitalID', '0009')
  open('html/DrUnion/NewZY/InHospitalTransfer_win', { title: '院内转诊' })
  await fill('请输入姓名、病案号、床号搜索', '周建国')
  await tap('搜索', /急性ST段/)
  await chooseDay(/期望转诊时间/)
  await fill('请输入入院科室...', '康复科')
  await tap('申请')
  await shows('转诊机构不能为空！')
  await tap(/选择机构/, '槐荫社区卫生服务中心', '申请')
  await answerMessage('转诊申请提交成功,请等待审核')
  await isOnTop('InHospitalTransfer_win')
  expect(await lastAsked('SaveRuYuanSQ')).toMatchObject({ YiYuanID: '0020', SheQuID: '9101', LeiXing: '2' })

  await signIn(accounts.communityDoctor)
  open('html/DrUnion/NewZY/InHospitalRecieve_win', { title: '转诊接收' })
  await row('康复科').click()
  await tap('确认')
  await answerMessage('床位不能为空')
  await fill('请输入床位', '3')
  await tap('确认')
  await shows('审核成功。')
  for (const action of ['GetRuYuanSHList', 'GetRuYuanSHXQ', 'SaveRuYuanSH'])
    expect(await lastAsked(action)).toMatchObject({ LeiXing: '2' })
})

test('the placeholder that older phones send does not count as a department', async () => {
  await hospital.answer('GetRuYuanSHXQ', [{ RuYuanSQID: 1, RuYuanKS: '选择科室', RuYuanKSID: null }], 1)
  open('html/DrUnion/NewZY/InHospitalCheckInfo_win', { type: 1, json: { RuYuanSQID: 1 } })
  await tap('确认')
  await answerMessage('科室不能为空')
})

test('a half-written decision survives midnight, even if the hospital cannot be reached', async () => {
  const now = Date.now()
  await hospital.answer('GetRuYuanSHXQ', [{ RuYuanSQID: 1 }], 1)
  open('html/DrUnion/NewZY/InHospitalCheckInfo_win', { type: 1, json: { RuYuanSQID: 1 } })
  await fill('备注栏', '家属明早九点到院')
  await hospital.fail('GetRuYuanSHXQ', { status: 500 })
  await resumeAt(now + 86_400_000)
  await new Promise(resolve => setTimeout(resolve, 500))
  await expect.element(screen.getByPlaceholder('备注栏')).toHaveValue('家属明早九点到院')

  await fill('备注栏', '')
  const asked = async () => (await hospital.calls('GetRuYuanSHXQ')).length
  const before = await asked()
  openWindow({ name: 'above', page: 'html/More/RecommendContainer' })
  await expect.poll(() => topWindow()).toMatchObject({ name: 'above', isFullyOpen: true })
  closeThisWindow(topWindow())
  await expect.poll(asked, { message: 'renewed once nothing is typed any more' }).toBe(before + 1)
  await resumeAt(now)
  vi.useRealTimers()
})

test('hospital 0009 asks the insured for their card; a department also sets its ward, if it has one', async () => {
  await signIn(twoCampusDoctor)
  const person = { XingMing: '张三', XingBie: '男', NianLing: 46, ShouJiHao: '163', JiaTingDZ: '槐荫路' }
  await hospital.answer('GetBingRenXQ', [{ ...person, ShenFenZH: '990101198003050011', LianXiRDH: '164' }], 1)
  await begin('住院申请')
  await screen.getByLabelText('是', { exact: true }).click()
  await tap('申请')
  await shows('医保病人医保卡号不能为空！')
  await screen.getByLabelText('医保卡号：').fill('Y123')
  await screen.getByLabelText('否', { exact: true }).click()
  await chooseDay(/期望住院时间/)
  await fill('请输入临床诊断...', '肺炎')
  await tap(/入院病区/, '8A病区', /入院科室/, '消化内科', /入院科室/)
  await fill('请输入科室名称搜索', '全科')
  await tap('全科医学科', '申请')
  await shows('所在社区不能为空！')
  await tap(/选择社区/, '东门街道卫生院', '申请')
  await isOnTop('MyPatientListContainer')
  expect(await lastAsked('SaveRuYuanSQ')).toMatchObject({
    ShenFenZH: '990101198003050011',
    ChuShengRQ: '1980-03-05',
    JiuZhenKH: 'Y123',
    LianXiDH: '164',
    RuYuanBQID: '7B',
    RuYuanBQ: '7B病区',
    RuYuanKS: '全科医学科',
    SheQuID: '9103'
  })
})

test("choosing another ward for a bed at the user's own hospital clears the department", async () => {
  await signIn(accounts.wardDoctor)
  open('html/HuanZheGL/RuYuanSQ/YuYueZyContainer', {
    item: { XingMing: '张三', ShenFenZH: '990101198003050011', JiuZhenKH: 'K7', LinChuangZD: '胃溃疡' }
  })
  setTargetHospital({ YiYuanID: '0020', YiYuanMC: '' })
  await tap(/住院科室/)
  await shows('请先选择病区！')
  await tap(/住院病区/, '6A病区', /住院科室/, '心血管内科', /住院病区/, '7B病区', '预约')
  await shows('住院科室不能为空！')
  await tap(/请选择科室/, '消化内科')
  await chooseDay(/预约日期/)
  await screen.getByLabelText('急诊').click()
  await screen.getByLabelText('日间病房').click()
  await tap('预约')
  await shows('预约床位成功')
  expect(await lastAsked('GetShenQingKSLB')).toMatchObject({ BingQuID: '7B' })
  expect(await lastAsked('SaveHisRuYuanSQ')).toMatchObject({
    ShenFenZH: '990101198003050011',
    JiuZhenKH: 'K7',
    RuYuanKS: '消化内科',
    JiZhenBZ: '1',
    RiJianBF: '1',
    VIPBF: '0'
  })
  await tap('返回')
  await expect.element(lastButton('预约')).toBeDisabled()
})

test('a case record takes pictures and text, unless it is only shown', async () => {
  const { BingLiID } = await appService.post('SaveBingLiXX', { BingLiSM: '', YiYuanID: '' })
  const saved = async () => (await appService.post('GetBingLiXQ', { BingLiID }))[0]
  const openEditor = (id: string, data?: unknown) => {
    storage.set('新建病历ID', id)
    open('html/DrUnion/NewGY/BaseContainer', { frameName: '../NewZY/AddBingLi', rightTitle: '保存', data })
  }
  openEditor(BingLiID)
  await files.write('image/case.png', new Blob(['picture']))
  answerNext('picture', files.toLocalPath('image/case.png'))
  await tap('添加图片', '相册')
  await screen.getByLabelText('病历描述').fill('胸闷两周')
  await tap('保存')
  await expect.poll(saved).toMatchObject({ BingLiSM: '胸闷两周', TuPianList: [{}] })

  openEditor('read', await saved())
  await expect.element(lastButton('查看图片 1')).toBeVisible()
  await expect.element(lastButton('添加图片')).not.toBeInTheDocument()
})
