import { expect, test } from 'vitest'
import type { FlowMessageRecord } from '../../../src/script/rows/home'
import type { RunningFormField, WorkflowListRow } from '../../../src/script/rows/workflow'
import { openHospital, type SignedInUser } from '../../testing'

const hospital = await openHospital()
const [doctor, head, leader] = await Promise.all(
  ['13811111111', '13833333333', '13844444444'].map(hospital.signIn)
)

const ask = (signedInUser: SignedInUser, action: string, params: object) =>
  signedInUser.ask(`API_BingRenYW.svc/${action}`, params)
const findWaitingWorkflow = async (signedInUser: SignedInUser) =>
  (await ask(signedInUser, 'GetShenPiList', { LiuChengZT: '待办', YeMa: 1, MeiYeSL: 200 })).find(
    ({ LaiWenBT }: WorkflowListRow) => LaiWenBT === '探亲'
  )

async function decideWorkflow(
  signedInUser: SignedInUser,
  decisionField: 'XiaYiBID' | 'ShangYiBID' | 'BoHuiFQRID'
) {
  const { LiuChengID } = await findWaitingWorkflow(signedInUser)
  const fields: RunningFormField[] = JSON.parse(
    (await ask(signedInUser, 'GetShenPiNR', { LiuChengID })).LiuChengNR
  )
  const [step] = await ask(signedInUser, 'GetShenPiLC', { LiuChengID })
  const BiaoDanSJ = JSON.stringify(fields.map(field => ({ ...field, Value: field.Value ?? '1' })))
  const decision = {
    RenWuID: step.RenWuID,
    BuZhouID: step[decisionField],
    ChuLiYJ: '',
    ZhiDingHXCYZ: '',
    BiaoDanSJ
  }
  await ask(signedInUser, 'SaveShenPi', decision)
  return decision
}

async function findReminder(signedInUser: SignedInUser) {
  const loadCards = (DangQianYe: number) =>
    signedInUser.ask('API_GongYongYW.svc/GetXiaoXiList', { DangQianYe })
  const cards: FlowMessageRecord[] = (await Promise.all([1, 2].map(loadCards))).flat()
  return cards.find(({ XiaoXiLB }) => XiaoXiLB === '审批提醒')?.XiaoXiNR
}

test('a workflow goes back a step and back to its initiator, and no decision counts twice', async () => {
  const form = { 请假事由: '探亲', 假别: '1', 开始日期: '20240506', 结束日期: '20240507' }
  const BiaoDanSJ = JSON.stringify(Object.entries(form).map(([NAME, Value]) => ({ NAME, Value })))
  await ask(doctor, 'SaveFaQiLC', { LiuChengID: '102', BiaoDanSJ, FuJianSJ: '[]', BuZhouID: '11' })
  expect(await findReminder(head)).toContain('3项')
  const firstDecision = await decideWorkflow(head, 'XiaYiBID')
  expect(await findReminder(head)).toContain('2项')
  await decideWorkflow(leader, 'ShangYiBID')
  await expect(ask(head, 'SaveShenPi', firstDecision)).rejects.toThrow('该流程已被处理')
  await decideWorkflow(head, 'BoHuiFQRID')
  expect([await findWaitingWorkflow(head), await findWaitingWorkflow(leader)]).toEqual([undefined, undefined])

  const { LiuChengID } = await findWaitingWorkflow(doctor)
  const history: { ChuLiZT: string }[] = await ask(doctor, 'GetShenPiLS', { LiuChengID })
  expect(history.map(({ ChuLiZT }) => ChuLiZT)).toEqual(['发起', '同意', '退回', '不同意', '--'])
  await decideWorkflow(doctor, 'XiaYiBID')
  expect(await findWaitingWorkflow(head)).toBeDefined()
})
