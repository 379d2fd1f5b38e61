import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { h, ref } from 'vue'
import type { ExternalName } from '@/shell/events'
import { loadShell } from '@/shell/persist'
import { storage, type StorageKey } from '@/shell/storage'
import { currentOrNewTap, resumeContext } from '@/shell/tapContext'
import { closeWindowAtOnce, openWindow } from '@/shell/windows'
import { setAlliancePatient } from './alliance/patient'
import { setOutpatient, setPatient, usePatient } from './patientContext'
import { showPage } from './testing'

await loadShell({ space: crypto.randomUUID() })
const firstPatient = {
  BingRenID: '1001',
  BingRenXM: '王建国',
  Empi: 'E1',
  YuanQuID: '2',
  HuLiJB: '1',
  ShenFenZH: '320102195001011234',
  LeiBie: 1
}

test('choosing a patient clears all about the previous one and nothing about the user', () => {
  storage.set('YuanQuID', '1')
  storage.set('ShenFenZH', 'the doctor’s own')
  storage.set('SheQuID', '9101')
  setPatient({ ...firstPatient, SheQuID: '9103' })
  expect(storage.get('院区ID')).toBe('2')
  expect(storage.get('LeiBie' as ExternalName)).toBe(1)

  setPatient({ BingRenID: '1002', BingRenXM: '李桂英', ChuangHao: '12', RuYuanRQ: 0 }, { 床号: '12床' })
  const storedValues = (...keys: StorageKey[]) => keys.map(key => storage.get(key))
  expect(storedValues('病人ID', 'BingRenID', '床号')).toEqual(['1002', '1002', '12床'])
  expect(storedValues('Empi', '院区ID', 'HuLiJB', '护理级别')).toEqual(['', '', '', ''])
  expect(storedValues('YuanQuID', 'ShenFenZH', 'SheQuID')).toEqual(['1', 'the doctor’s own', '9101'])
})

test('an outpatient visit after an inpatient has no inpatient number', () => {
  setPatient(firstPatient)
  const visit = { BingRenXM: '赵小芳', JiuZhenID: 'V9', JiuZhenKH: 'K7', BingRenID: '55' }
  setOutpatient(visit)
  expect(storage.get('病人ID')).toBe('')
  expect(storage.get('BingRenID')).toBe('')
  expect(storage.get('病人信息')).toEqual(visit)
  expect((['ZhuYuanBZ', 'JiuZhenID', '患者姓名', 'Empi'] as const).map(key => storage.get(key))).toEqual([
    '0',
    'V9',
    '赵小芳',
    ''
  ])
})

const PatientName = () => {
  const { 病人姓名 } = usePatient()
  return () => h('output', 病人姓名)
}

test('what a window shows late is about its own patient, whoever has been chosen since', async () => {
  const isShown = ref(false)
  setPatient(firstPatient)
  showPage({ render: () => isShown.value && h({ setup: PatientName }) }, { other: { setup: PatientName } })
  setPatient({ BingRenID: '1002', BingRenXM: '李桂英' })
  openWindow({ page: 'other', animation: 'none' })
  await expect.element(screen.getByText('李桂英')).toBeVisible()
  isShown.value = true
  await expect.element(screen.getByText('王建国')).toBeInTheDocument()
})

test('a window without a patient keeps the one of the window below it, whoever was looked at meanwhile', async () => {
  setPatient(firstPatient)
  showPage(
    { setup: PatientName },
    { step: () => h('main'), push: { setup: PatientName }, next: { setup: PatientName } }
  )
  const open = (page: string) => openWindow({ page, animation: 'none' })
  open('step')
  setPatient({ BingRenID: '1002', BingRenXM: '李桂英' })
  open('push')
  await expect.element(screen.getByText('李桂英')).toBeVisible()
  closeWindowAtOnce('push')
  expect(storage.get('病人ID')).toBe('1001')
  open('next')
  await expect.element(screen.getByText('王建国').last()).toBeVisible()
})

test.each<['病人姓名' | '患者姓名', (name: string) => void]>([
  ['病人姓名', (name: string) => setPatient({ BingRenXM: name })],
  ['患者姓名', (name: string) => setOutpatient({ BingRenXM: name })],
  ['患者姓名', (name: string) => setAlliancePatient({ XingMing: name })]
])(
  'a patient chosen behind the window of a push becomes current only when their own window opens (%s)',
  async (key, choosePatient) => {
    const shownNames: unknown[] = []
    const PatientName = () => {
      shownNames.push(storage.get(key))
      return () => h('main')
    }
    showPage({ setup: PatientName }, { push: { setup: PatientName }, late: { setup: PatientName } })
    const open = (page: string) => openWindow({ page, animation: 'none' })
    const context = { tap: currentOrNewTap(), isUserWaiting: true }
    choosePatient('甲')
    open('push')
    await resumeContext(context)
    choosePatient('乙')
    open('late')
    expect(storage.get(key)).toBe('甲')
    closeWindowAtOnce('push')
    await expect.poll(() => shownNames.slice(-2)).toEqual(['甲', '乙'])
  }
)
