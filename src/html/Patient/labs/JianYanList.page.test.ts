import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setOutpatient, setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import type { LabReportRow } from '@/script/rows/labs'
import type { WardPatient } from '@/script/rows/ward'
import { storage } from '@/shell/storage'
import { windows } from '@/shell/windows'
import { startApp } from '../../../../test/app'

const { hospital, signIn, open } = await startApp()
const button = (name: string | RegExp) => screen.getByRole('button', { name })
const lastCall = async (action: string) => (await hospital.calls(action)).at(-1)!

async function signInWithPatient(phone: string) {
  await signIn(phone)
  const [{ KeShiID }] = (await appService.post('GetYongHuKS'))!
  const [patient] = (await appService.post<WardPatient[]>('GetZhuYuanBRList', { ChaXunLX: 1, KeShiID }))!
  setPatient(patient!)
  const reports = await appService.post<LabReportRow[]>('GetJianYanBG', {
    BingRenID: patient!.BingRenID,
    FanHuiSL: '150'
  })
  return { patient: patient!, reports: reports! }
}

const names = { current: '当前检验报告数据', historic: '历史检验报告数据' }

test('hospital 0009 keeps the reports of earlier stays apart, also when stepping through them', async () => {
  const { reports } = await signInWithPatient('13800000009')
  const historic = reports.filter(({ ShuJuLX }) => ShuJuLX === 2)
  open('html/Patient/JianYanList')
  await screen.getByRole('tab', { name: names.historic }).click()
  await expect
    .poll(() => document.querySelector('.lab-report')?.textContent)
    .toContain(historic[0]!.XiangMuMC)
  document.querySelectorAll<HTMLElement>('.lab-report')[1]!.click()
  await expect.poll(() => lastCall('GetJianYanBGMX')).toMatchObject({ YangBenHao: historic[1]!.YangBenHao })
  expect(JSON.parse((windows.at(-1)!.pageParam as any).json)).toEqual(historic)
})

test('hospital 7003 answers in cipher and shows when an older report was asked for', async () => {
  await signInWithPatient('13800007003')
  open('html/Patient/JianYanList')
  await expect.element(button(/^\d{4}-\d\d-\d\d \d\d:\d\d.*肝功能/).first()).toBeVisible()
  await button(/血常规/)
    .first()
    .click()
  await button(/血红蛋白.*g\/L/).click()
  await expect.element(screen.getByRole('dialog').getByText('血红蛋白')).toBeVisible()
})

test('a visit to the clinic is asked for by its own numbers', async () => {
  await signInWithPatient('13811111111')
  setOutpatient({ BingRenXM: '赵小芳', JiuZhenID: 'V9', JiuZhenKH: 'K7' })
  open('html/Patient/JianYanList')
  const visit = { BingRenID: '', ZhuYuanBZ: '0', JiuZhenID: 'V9', JiuZhenKH: 'K7', HospitalID: '' }
  await expect.poll(() => lastCall('GetJianYanBG')).toMatchObject(visit)
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  expect(storage.get('ZhuYuanBZ')).toBe('0')
  open('html/Patient/JianYanQst', { 病人ID: '55', 样本号: '1001', hid: '' })
  await expect.poll(() => lastCall('GetJianYanBGMXFW')).toMatchObject({ BingRenID: 'K7', XiangMuID: '1001' })
})
