import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openVisit } from '@/kit/alliance/openVisit'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { setStorageWithObj } from '@/script/values'
import { startAlliance } from '../../../../../test/alliance'
import { flashes, lastButton, row, tab, tap } from '../../../../../test/screen'
import { accounts } from '../../../../../test/app'

const { hospital, signIn, open, lastAsked } = await startAlliance()
await signIn(accounts.communityDoctor)
const title = () => screen.getByRole('heading', { level: 1 }).last()

test('every request of the record names the partner hospital, and its summary runs no scripts', async () => {
  const doctor = await hospital.signIn('13800000010')
  const [{ BingRenID }] = await doctor.ask('API_BingRenYW.svc/GetZhuYuanBRList', { ChaXunLX: 5 })
  const JiGouDM = '0010'
  setStorageWithObj({
    住院病人_ID: BingRenID,
    住院病人_姓名: '欧阳明月',
    住院病人_医院ID: JiGouDM,
    住院病人_医院名称: '北湖分院'
  })
  open('html/DrUnion/NewBR/BingRenZYMX')
  await expect.element(title()).toHaveTextContent('欧*月 北湖分院')
  await row('血常规').first().click()
  await tap(/血红蛋白/)
  await expect.element(screen.getByText(/参考下限：/)).toBeVisible()
  expect(await lastAsked('YLTGetJianYanBGMX')).toEqual({
    JiGouDM,
    YangBenHao: expect.any(String),
    XiJunBZ: '0'
  })
  expect(await lastAsked('YLTGetJianYanBGMXFW')).toMatchObject({ BingRenID, JiGouDM })

  open('html/DrUnion/NewBR/BingRenZYMX')
  await tab('检查').click()
  await row('心电图').first().click()
  await expect.element(screen.getByText('检查所见：')).toBeVisible()
  await expect.element(lastButton('影像')).toBeDisabled()
  await tap('返回')
  await hospital.answer('GetChuYuanXJ', {
    BingLiNR: '<b>好转出院</b><img src="x" onerror="alert(1)"><script>alert(1)</script>'
  })
  await tab('出院小结').click()
  await expect.element(screen.getByText('好转出院')).toBeVisible()
  expect(document.querySelector('.safe-html :is(script, [onerror])')).toBeNull()
})

test('a visit shows its diagnosis, its drugs and the reports of its card', async () => {
  open('empty')
  const visit = {
    JiuZhenID: '510002',
    JiuZhenKH: '80000002',
    JiuZhenKS: '全科',
    JiuZhenSJ: '2024-07-05 09:00'
  }
  openVisit(visit, '陆平')
  await expect.element(title()).toHaveTextContent('陆平-全科-07/05')
  await expect.element(screen.getByText('高血压复诊配药')).toBeInTheDocument()
  await tab('处方').click()
  await expect.element(screen.getByText(/缬沙坦/)).toBeVisible()
  await tab('检验').click()
  await expect.element(lastButton(/血常规/)).toBeVisible()
  expect(await lastAsked('GetJianYanBG')).toMatchObject({
    BingRenID: '',
    ZhuYuanBZ: '0',
    JiuZhenKH: '80000002'
  })
})

test.each([
  ['住院', '已出院', '0010', { HospitalID: '0010' }, '获取病人失败,请重试。'],
  ['住院', '已出院', '0010', { BingRenID: '9', HospitalID: null }, '获取病人失败,请重试。'],
  ['检查', '已报告', null, undefined, '检查号获取失败,请重试。']
])(
  '%s %s at hospital %j with %j opens nothing, because somebody else’s reports might come',
  async (LiShiJLLX, ZhuangTai, YiYuanID, stay, message) => {
    const booking = { ID: '7', LiShiJLLX, ZhuangTai, YiYuanID, TiaoZhuanLX: '1', XiangMuMC: '胸部CT' }
    await hospital.answer('GetBingRenYYXX', [{ BingRenYYXXList: [booking] }], 1)
    await hospital.answer('GetRuYuanSQXQ', [{ XingMing: '陆平', ...stay }], 1)
    await hospital.answer('GetJianChaMX', [{ JIANCHAHAO: 'J7' }], 1)
    setAlliancePatient({ HuanZheID: '6', XingMing: '陆平' })
    open('html/DrUnion/NewBR/NewBingRenLSJL')
    await tap(/胸部CT/)
    await flashes(message)
  }
)
