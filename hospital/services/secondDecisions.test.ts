import { expect, test } from 'vitest'
import { openHospital } from '../testing'

const hospital = await openHospital()
const head = await hospital.signIn('13833333333')
const doctor = await hospital.signIn('13811111111')

const values = { LeiXing: '2', KeShiID: '', PageIndex: 1 }
const criticalValue = async () => {
  const rows = await head.ask<any[]>('API_GongYongYW.svc/GetJianYanWJZLSList', values)
  return { JianYanWZJID: rows.find(row => row.QueRenZT === '未确认').JiLuXH, BeiZhu: '已处理' }
}
const application = async () => ({ ShuJuSPIDList: ['1'], ShenPiZT: '1' })
const consultation = async () => {
  const [{ JLXH }] = await head.ask<any[]>('API_BingRenYW.svc/GetMDTList', { LeiBie: 1 })
  return { JLXH, HuiZhenZT: 1 }
}

test.each([
  ['API_BingRenYW.svc/UpdateJianYanWJZFK', criticalValue, '该危急值已由顾明哲确认'],
  ['API_YongHuGL.svc/UpdateShuJuSP', application, '该申请已由顾明哲审批'],
  ['API_BingRenYW.svc/UpdateMDTSP', consultation, '该会诊已由顾明哲审批']
])('%s: only the person who has decided may do so again', async (action, createDecision, refusal) => {
  const decision = await createDecision()
  const by = (name: string, number: string) => ({
    ...decision,
    QueRenRXM: name,
    ShenPiRXM: name,
    ShenPiRGH: number
  })
  for (let time = 0; time < 2; time++) await head.ask(action, by('顾明哲', '1001'))
  await expect(doctor.ask(action, by('林知远', '1003'))).rejects.toThrow(refusal)
})
