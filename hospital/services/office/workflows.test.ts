import { expect, test } from 'vitest'
import type { FlowMessageRecord } from '../../../src/script/rows/home'
import type { RunningFormField, WorkflowListRow } from '../../../src/script/rows/workflow'
import { openHospital, type SignedIn } from '../../testing'

const hospital = await openHospital()
const [doctor, head, leader] = await Promise.all(
  ['13811111111', '13833333333', '13844444444'].map(hospital.signIn)
)

const ask = (who: SignedIn, action: string, params: object) => who.ask(`API_BingRenYW.svc/${action}`, params)
const waiting = async (who: SignedIn) =>
  (await ask(who, 'GetShenPiList', { LiuChengZT: '待办', YeMa: 1, MeiYeSL: 200 })).find(
    ({ LaiWenBT }: WorkflowListRow) => LaiWenBT === '探亲'
  )

async function decide(who: SignedIn, way: 'XiaYiBID' | 'ShangYiBID' | 'BoHuiFQRID') {
  const { LiuChengID } = await waiting(who)
  const fields: RunningFormField[] = JSON.parse((await ask(who, 'GetShenPiNR', { LiuChengID })).LiuChengNR)
  const [step] = await ask(who, 'GetShenPiLC', { LiuChengID })
  const BiaoDanSJ = JSON.stringify(fields.map(field => ({ ...field, Value: field.Value ?? '1' })))
  const decision = { RenWuID: step.RenWuID, BuZhouID: step[way], ChuLiYJ: '', ZhiDingHXCYZ: '', BiaoDanSJ }
  await ask(who, 'SaveShenPi', decision)
  return decision
}

async function reminder(who: SignedIn) {
  const cardsOf = (DangQianYe: number) => who.ask('API_GongYongYW.svc/GetXiaoXiList', { DangQianYe })
  const cards: FlowMessageRecord[] = (await Promise.all([1, 2].map(cardsOf))).flat()
  return cards.find(({ XiaoXiLB }) => XiaoXiLB === '审批提醒')?.XiaoXiNR
}

test('a workflow goes back a step and back to its initiator, and no decision counts twice', async () => {
  const form = { 请假事由: '探亲', 假别: '1', 开始日期: '20240506', 结束日期: '20240507' }
  const BiaoDanSJ = JSON.stringify(Object.entries(form).map(([NAME, Value]) => ({ NAME, Value })))
  await ask(doctor, 'SaveFaQiLC', { LiuChengID: '102', BiaoDanSJ, FuJianSJ: '[]', BuZhouID: '11' })
  expect(await reminder(head)).toContain('3项')
  const first = await decide(head, 'XiaYiBID')
  expect(await reminder(head)).toContain('2项')
  await decide(leader, 'ShangYiBID')
  await expect(ask(head, 'SaveShenPi', first)).rejects.toThrow('该流程已被处理')
  await decide(head, 'BoHuiFQRID')
  expect([await waiting(head), await waiting(leader)]).toEqual([undefined, undefined])

  const { LiuChengID } = await waiting(doctor)
  const history: { ChuLiZT: string }[] = await ask(doctor, 'GetShenPiLS', { LiuChengID })
  expect(history.map(({ ChuLiZT }) => ChuLiZT)).toEqual(['发起', '同意', '退回', '不同意', '--'])
  await decide(doctor, 'XiaYiBID')
  expect(await waiting(head)).toBeDefined()
})
