import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from './app'
import { answerMessage, buttonWith, fill, isOnTop, tap } from './screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

interface Decision {
  page: string
  pageParam: object
  /** What the window asks for as it opens. */
  known?: Record<string, unknown>
  save: string
  /** Where something is typed before the save. */
  field?: string
  /** The decision stands beside it at once, without "查看结果". */
  isBeside?: true
  taps: string[]
  /** What the hospital has by now. */
  now: Record<string, unknown>
  shows: string
  /** The same where it is the own decision, whose answer was lost, and where it is but like it. */
  own?: Record<string, unknown>
  alike?: Record<string, unknown>
  /** What can't be tapped any more. */
  gone?: string
}

const antibiotic = { ShenQingDID: '1', BingRenXM: '甲', ShenPiZT: '0' }
const admission = {
  RuYuanSQID: '1',
  XingMing: '甲',
  RuYuanKS: '骨科',
  YuYueZYSJ: '/Date(1798761600000+0800)/'
}
const copies = {
  ShenFenZH: '33',
  ShenQingSJ: '/Date(1798761600000+0800)/',
  ShenQingZT: 2,
  ZhuYuanBLDYMX: [{ ShenHeZT: 0 }]
}
const copiesRefused = (ShenHeSBYY: string, ShenHeRID?: string) => ({
  ...copies,
  ShenQingZT: '-1',
  ShenHeRID,
  ZhuYuanBLDYMX: [{ ShenHeZT: 2, ShenHeSBYY }]
})
const number = { QUHAOMM: '1', BINGRENXM: '甲', ShiFouKQX: '1' }
const exam = { YUYUESQDBH: '1', BINGRENXM: '甲' }
const document = { BiaoTi: '通知', SpList: [] }

const decisions: Record<string, Decision> = {
  'an antibiotic': {
    page: 'html/Message/KangShengSuDetail_win',
    pageParam: { item: antibiotic },
    save: 'UpdateKangShengSSP',
    field: '请输入会诊建议',
    taps: ['确 认'],
    now: { GetKangShengSSPList: [{ ...antibiotic, ShenPiZT: '1', HuiZhenJY: '限三日' }] },
    shows: '限三日',
    own: { GetKangShengSSPList: [{ ...antibiotic, ShenPiZT: 1, HuiZhenJY: '我的意见' }] },
    alike: { GetKangShengSSPList: [{ ...antibiotic, ShenPiZT: '2', HuiZhenJY: '我的意见' }] }
  },
  'an admission': {
    page: 'html/DrUnion/NewZY/InHospitalCheckInfo_win',
    pageParam: { type: 1, json: admission },
    known: { GetRuYuanSHXQ: [admission] },
    save: 'SaveRuYuanSH',
    field: '备注栏',
    taps: ['确认'],
    now: {
      GetRuYuanSHList: [admission],
      GetRuYuanSHXQ: [{ ...admission, YiYuanCZR: '王医生' }]
    },
    shows: '王医生',
    own: { GetRuYuanSHList: [{ ...admission, JuJueYY: '我的意见', ChuangWei: null }] },
    alike: { GetRuYuanSHList: [{ ...admission, JuJueYY: '我的意见', YiYuanCZR: '王医生' }] }
  },
  'copies of a record': {
    page: 'html/MyCustom/BingLiFYSHDetail_win',
    pageParam: { item: copies },
    save: 'SaveBingLiFYSQ',
    field: '请输入不通过原因',
    taps: ['提交'],
    now: {
      GetBingLiFYSQList: [copiesRefused('照片不清')]
    },
    shows: '照片不清',
    own: { GetBingLiFYSQList: [copiesRefused('我的意见')] },
    alike: { GetBingLiFYSQList: [copiesRefused('我的意见', '他人')] }
  },
  'a number': {
    page: 'html/DianZiKD/GuaHaoXQ_win',
    pageParam: { item: number },
    save: 'SaveGuaHaoYYTH',
    taps: ['取消', '确定'],
    now: { GetGuaHaoYYXX: [{ ...number, ShiFouKQX: '0' }] },
    shows: '甲',
    gone: '取消'
  },
  'an exam': {
    page: 'html/DrUnion/NewJC/JianChaYyMessContainer',
    pageParam: { 检查ID: '1' },
    known: { GetJianChaMX: [exam] },
    save: 'CancelSheBeiYYQX',
    taps: ['取消', '确定'],
    now: { GetJianChaMX: [{ ...exam, YUYUEQRLX: '已取消' }] },
    shows: '甲',
    gone: '取消'
  },
  'an MDT': {
    page: 'html/Patient/MDTHuiZhenDetail_win',
    pageParam: { JLXH: 1, chooseType: 1 },
    known: { GetMDTXQ: { BRXM: '甲' } },
    save: 'UpdateMDTSP',
    field: '会诊意见或拒绝原因',
    isBeside: true,
    taps: ['同意'],
    now: { GetMDTXQ: { BRXM: '甲', HUIZHENYJ: '同意手术' } },
    shows: '同意手术'
  },
  'an official document': {
    page: 'html/MyCustom/WorkFlowDetail_win',
    pageParam: { Status: '待审批', item: { SQID: 1 } },
    known: { GetGongWenSYNR: document },
    save: 'SaveGongWenSY',
    field: '批示意见',
    isBeside: true,
    taps: ['同意'],
    now: { GetGongWenSYNR: { ...document, SpList: [{ SPYJ: '2', SPNR: '请补充预算' }] } },
    shows: '请补充预算',
    own: { GetGongWenSYNR: { ...document, SpList: [{ SPYJ: 1, SPNR: '我的意见' }] } },
    alike: { GetGongWenSYNR: { ...document, SpList: [{ SPYJ: '2', SPNR: '我的意见' }] } }
  }
}

/** Decides on what the hospital has a decision on by `now`: maybe this one, whose answer was lost at first. */
async function decide(decision: Decision, now: Record<string, unknown>, isLost = false) {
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
  for (const [action, content] of Object.entries(now)) await hospital.answer(action, content, 9)
  for (const name of taps) await tap(name)
  await answerMessage('已有人处理')
}

test.each(Object.entries(decisions))(
  '%s that somebody else has decided on shows how',
  async (_, decision) => {
    const { field, isBeside, now, shows, gone } = decision
    await decide(decision, now)
    if (field) {
      await expect.element(screen.getByPlaceholder(field)).toHaveValue('我的意见')
      if (!isBeside) await tap('查看结果')
    }
    await expect.element(screen.getByText(shows).last()).toBeVisible()
    if (gone) await expect.element(buttonWith(gone)).not.toBeInTheDocument()
  }
)

test.each(Object.entries(decisions).filter(([, { own }]) => own))(
  '%s: an own decision whose answer was lost is told from one that is only like it',
  async (_, decision) => {
    for (const [now, isLost] of [
      [decision.alike!, true],
      [decision.own!, false]
    ] as const) {
      await decide(decision, now, isLost)
      await expect.element(screen.getByPlaceholder(decision.field!)).toHaveValue('我的意见')
      if (!decision.isBeside) await expect.element(screen.getByText('您填写的内容未提交')).toBeVisible()
    }
    await decide(decision, decision.own!, true)
    await answerMessage('您填写的内容已提交成功')
    await expect.element(screen.getByPlaceholder(decision.field!)).not.toBeInTheDocument()
    await tap('返回')
    await isOnTop('root')
  }
)

test('an opinion on an MDT that the hospital has is left without a question', async () => {
  await decide(decisions['an MDT'], { GetMDTXQ: { BRXM: '甲', HUIZHENYJ: '我的意见' } })
  await expect.element(screen.getByText(/诊疗意见.*我的意见/).last()).toBeVisible()
  await tap('返回')
  await isOnTop('root')
})
