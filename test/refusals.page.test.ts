import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from './app'
import { answerMessage, buttonWith, fill, isOnTop, tap } from './screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

interface Decision {
  page: string
  pageParam: object
  /** Answers, by action, to what the window first requests: as it opens, or before the save. */
  known?: Record<string, unknown>
  save: string
  /** Placeholder of the field that is filled in before the save. */
  field?: string
  /** The page shows the existing decision at once, without a tap on "查看结果". */
  isShownAtOnce?: true
  taps: string[]
  /** Answers, by action, once a colleague has decided. */
  decided: Record<string, unknown>
  shows: string
  /** Like `decided`, but the decision is the user's own, whose answer was lost. */
  ownDecided?: Record<string, unknown>
  /** Like `decided`, but a colleague's decision only resembles the user's. */
  alikeDecided?: Record<string, unknown>
  /** The button that is gone afterwards. */
  gone?: string
}

const antibioticRequest = { ShenQingDID: '1', BingRenXM: '甲', ShenPiZT: '0' }
const admissionApplication = {
  RuYuanSQID: '1',
  XingMing: '甲',
  RuYuanKS: '骨科',
  YuYueZYSJ: '/Date(1798761600000+0800)/'
}
const copyApplication = {
  ShenFenZH: '33',
  ShenQingSJ: '/Date(1798761600000+0800)/',
  ShenQingZT: 2,
  ZhuYuanBLDYMX: [{ ShenHeZT: 0 }]
}
const refusedCopyApplication = (ShenHeSBYY: string, ShenHeRID?: string) => ({
  ...copyApplication,
  ShenQingZT: '-1',
  ShenHeRID,
  ZhuYuanBLDYMX: [{ ShenHeZT: 2, ShenHeSBYY }]
})
const registration = { QUHAOMM: '1', BINGRENXM: '甲', ShiFouKQX: '1' }
const examBooking = { YUYUESQDBH: '1', BINGRENXM: '甲' }
const officialDocument = { BiaoTi: '通知', SpList: [] }

const decisions: Record<string, Decision> = {
  'an antibiotic request': {
    page: 'html/Message/KangShengSuDetail_win',
    pageParam: { item: antibioticRequest },
    known: { GetKangShengSSPList: [antibioticRequest] },
    save: 'UpdateKangShengSSP',
    field: '请输入会诊建议',
    taps: ['确 认'],
    decided: { GetKangShengSSPList: [{ ...antibioticRequest, ShenPiZT: '1', HuiZhenJY: '限三日' }] },
    shows: '限三日',
    ownDecided: { GetKangShengSSPList: [{ ...antibioticRequest, ShenPiZT: 1, HuiZhenJY: '我的意见' }] },
    alikeDecided: { GetKangShengSSPList: [{ ...antibioticRequest, ShenPiZT: '2', HuiZhenJY: '我的意见' }] }
  },
  'an admission application': {
    page: 'html/DrUnion/NewZY/InHospitalCheckInfo_win',
    pageParam: { type: 1, json: admissionApplication },
    known: { GetRuYuanSHXQ: [admissionApplication] },
    save: 'SaveRuYuanSH',
    field: '备注栏',
    taps: ['确认'],
    decided: {
      GetRuYuanSHList: [admissionApplication],
      GetRuYuanSHXQ: [{ ...admissionApplication, YiYuanCZR: '王医生' }]
    },
    shows: '王医生',
    ownDecided: { GetRuYuanSHList: [{ ...admissionApplication, JuJueYY: '我的意见', ChuangWei: null }] },
    alikeDecided: { GetRuYuanSHList: [{ ...admissionApplication, JuJueYY: '我的意见', YiYuanCZR: '王医生' }] }
  },
  'an application for copies of a record': {
    page: 'html/MyCustom/BingLiFYSHDetail_win',
    pageParam: { item: copyApplication },
    known: { GetBingLiFYSQList: [copyApplication] },
    save: 'SaveBingLiFYSQ',
    field: '请输入不通过原因',
    taps: ['提交'],
    decided: {
      GetBingLiFYSQList: [refusedCopyApplication('照片不清')]
    },
    shows: '照片不清',
    ownDecided: { GetBingLiFYSQList: [refusedCopyApplication('我的意见')] },
    alikeDecided: { GetBingLiFYSQList: [refusedCopyApplication('我的意见', '他人')] }
  },
  'a registration': {
    page: 'html/DianZiKD/GuaHaoXQ_win',
    pageParam: { item: registration },
    save: 'SaveGuaHaoYYTH',
    taps: ['取消', '确定'],
    decided: { GetGuaHaoYYXX: [{ ...registration, ShiFouKQX: '0' }] },
    shows: '甲',
    gone: '取消'
  },
  'an exam booking': {
    page: 'html/DrUnion/NewJC/JianChaYyMessContainer',
    pageParam: { 检查ID: '1' },
    known: { GetJianChaMX: [examBooking] },
    save: 'CancelSheBeiYYQX',
    taps: ['取消', '确定'],
    decided: { GetJianChaMX: [{ ...examBooking, YUYUEQRLX: '已取消' }] },
    shows: '甲',
    gone: '取消'
  },
  'an MDT': {
    page: 'html/Patient/MDTHuiZhenDetail_win',
    pageParam: { JLXH: 1, chooseType: 1 },
    known: { GetMDTXQ: { BRXM: '甲' } },
    save: 'UpdateMDTSP',
    field: '会诊意见或拒绝原因',
    isShownAtOnce: true,
    taps: ['同意'],
    decided: { GetMDTXQ: { BRXM: '甲', HUIZHENYJ: '同意手术' } },
    shows: '同意手术'
  },
  'an official document': {
    page: 'html/MyCustom/WorkFlowDetail_win',
    pageParam: { Status: '待审批', item: { SQID: 1 } },
    known: { GetGongWenSYNR: officialDocument },
    save: 'SaveGongWenSY',
    field: '批示意见',
    isShownAtOnce: true,
    taps: ['同意'],
    decided: { GetGongWenSYNR: { ...officialDocument, SpList: [{ SPYJ: '2', SPNR: '请补充预算' }] } },
    shows: '请补充预算',
    ownDecided: { GetGongWenSYNR: { ...officialDocument, SpList: [{ SPYJ: 1, SPNR: '我的意见' }] } },
    alikeDecided: { GetGongWenSYNR: { ...officialDocument, SpList: [{ SPYJ: '2', SPNR: '我的意见' }] } }
  }
}

/** Saves a decision that the hospital refuses, because it has one already. `isLost`: the first answer was lost. */
async function decide(decision: Decision, decided: Record<string, unknown>, isLost = false) {
  const { page, pageParam, known = {}, save, field, taps } = decision
  for (const [action, content] of Object.entries(known)) await hospital.answer(action, content)
  open(page, pageParam)
  await expect.element(buttonWith(taps[0]).last()).toBeEnabled()
  if (save === 'SaveBingLiFYSQ') await screen.getByRole('radio', { name: '不通过' }).click()
  if (field) await fill(field, '我的意见')
  if (isLost) {
    await hospital.fail(save, { cut: true }, 1)
    for (const name of taps) await tap(name)
    await answerMessage('不能确定是否成功')
  }
  await hospital.fail(save, { refuse: '已有人处理' })
  for (const [action, content] of Object.entries(decided)) await hospital.answer(action, content, 9)
  for (const name of taps) await tap(name)
  await answerMessage('已有')
}

test.each(Object.entries(decisions))(
  '%s that a colleague has already decided on shows that decision',
  async (_, decision) => {
    const { field, isShownAtOnce, decided, shows, gone } = decision
    await decide(decision, decided)
    if (field) {
      await expect.element(screen.getByPlaceholder(field)).toHaveValue('我的意见')
      if (!isShownAtOnce) await tap('查看结果')
    }
    await expect.element(screen.getByText(shows).last()).toBeVisible()
    if (gone) await expect.element(buttonWith(gone)).not.toBeInTheDocument()
  }
)

test.each(Object.entries(decisions).filter(([, { ownDecided }]) => ownDecided))(
  "%s: the user's own decision, whose answer was lost, is not confused with a similar one",
  async (_, decision) => {
    for (const [decided, isLost] of [
      [decision.alikeDecided!, true],
      [decision.ownDecided!, false]
    ] as const) {
      await decide(decision, decided, isLost)
      await expect.element(screen.getByPlaceholder(decision.field!)).toHaveValue('我的意见')
      if (!decision.isShownAtOnce) await expect.element(screen.getByText('您填写的内容未提交')).toBeVisible()
    }
    await decide(decision, decision.ownDecided!, true)
    await answerMessage('您填写的内容已提交成功')
    await expect.element(screen.getByPlaceholder(decision.field!)).not.toBeInTheDocument()
    await tap('返回')
    await isOnTop('root')
  }
)

test.each(['an antibiotic request', 'an application for copies of a record'])(
  '%s that a colleague has already decided on is not sent to a hospital that might accept a second decision',
  async name => {
    const { save, decided } = decisions[name]
    const previousCount = (await hospital.calls(save)).length
    await decide(decisions[name], decided)
    expect(await hospital.calls(save)).toHaveLength(previousCount)
  }
)

test('the page of an MDT opinion that the hospital already has closes without a question', async () => {
  await decide(decisions['an MDT'], { GetMDTXQ: { BRXM: '甲', HUIZHENYJ: '我的意见' } })
  await expect.element(screen.getByText(/诊疗意见.*我的意见/).last()).toBeVisible()
  await tap('返回')
  await isOnTop('root')
})
