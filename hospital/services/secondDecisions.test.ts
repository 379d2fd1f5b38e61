import { expect, test } from 'vitest'
import { openHospital } from '../testing'

const hospital = await openHospital()
const departmentHead = await hospital.signIn('13833333333')
const doctor = await hospital.signIn('13811111111')

const criticalValueParams = { LeiXing: '2', KeShiID: '', PageIndex: 1 }
const createCriticalValueDecision = async () => {
  const rows = await departmentHead.ask<any[]>('API_GongYongYW.svc/GetJianYanWJZLSList', criticalValueParams)
  return { JianYanWZJID: rows.find(row => row.QueRenZT === '未确认').JiLuXH, BeiZhu: '已处理' }
}
const createApplicationDecision = async () => ({ ShuJuSPIDList: ['1'], ShenPiZT: '1' })
const createConsultationDecision = async () => {
  const [{ JLXH }] = await departmentHead.ask<any[]>('API_BingRenYW.svc/GetMDTList', { LeiBie: 1 })
  return { JLXH, HuiZhenZT: 1 }
}

test.each([
  ['API_BingRenYW.svc/UpdateJianYanWJZFK', createCriticalValueDecision, '该危急值已由顾明哲确认'],
  ['API_YongHuGL.svc/UpdateShuJuSP', createApplicationDecision, '该申请已由顾明哲审批'],
  ['API_BingRenYW.svc/UpdateMDTSP', createConsultationDecision, '该会诊已由顾明哲审批']
])('%s: only the person who has decided may do so again', async (action, createDecision, refusal) => {
  const decision = await createDecision()
  const decisionBy = (name: string, number: string) => ({
    ...decision,
    QueRenRXM: name,
    ShenPiRXM: name,
    ShenPiRGH: number
  })
  for (let attempt = 0; attempt < 2; attempt++) await departmentHead.ask(action, decisionBy('顾明哲', '1001'))
  await expect(doctor.ask(action, decisionBy('林知远', '1003'))).rejects.toThrow(refusal)
})
