import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import {
  cardiology,
  chooseDays,
  countLine,
  rehabilitation,
  rows,
  startLists,
  twoCampusDoctor
} from '../../../../test/lists'
import { buttonWith, tab } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, failNext, resumeAt } = await startLists()

async function search(text: string) {
  await screen.getByRole('textbox').fill(text)
  await buttonWith('搜索').click()
}

test('a care level filters the rows but not the count; a failed load for other days clears both', async () => {
  await signIn()
  storage.set('dangQianCXLX', 3)
  await hospital.answer('GetChuYuanBrList', [
    { BingRenXM: '甲', HuLiJB: 1, RuYuanRQ: '2026/03/01 08:00', ChuYuanRQ: '2026-03-04', BingLiZD: 1 },
    { BingRenXM: '乙', HuLiJB: '1', TangNiaoBing: '是' },
    { BingRenXM: '丙', HuLiJB: '', ShouShuQK: '术后2天' }
  ])
  open('html/Patient/ChuYuanBRList_win')
  await expect
    .poll(rows)
    .toEqual(['甲病理未2026-03-01入院2026-03-04出院一级', '乙糖入院出院一级', '丙入院出院术后2天'])
  expect(await lastAsked('GetChuYuanBrList')).toMatchObject({
    KeShiID: cardiology.KeShiID,
    ChaXunLX: 1,
    StartTime: expect.stringMatching(/-01 00:00:00$/)
  })

  await buttonWith('筛选').click()
  await screen.getByRole('radio', { name: '一级护理' }).click()
  await expect.poll(() => rows().map(text => text[0])).toEqual(['甲', '乙'])
  expect(countLine()).toBe('心血管内科 出院人数：3')

  await failNext('GetChuYuanBrList')
  chooseDays('2026-03-01', '2026-03-05')
  await expect.poll(countLine).toBe('')
  expect(rows()).toEqual([])
  await expect
    .poll(() => lastAsked('GetChuYuanBrList'))
    .toMatchObject({ StartTime: '2026-03-01 00:00:00', EndTime: '2026-03-05 23:59:59' })
})

test('at midnight the last day of an open list moves on, unless the user has chosen an earlier one; its first stays', async () => {
  const listRequests = () => hospital.calls('GetChuYuanBrList')
  async function rangeAt(time: string) {
    const { length: previousCount } = await listRequests()
    await resumeAt(time)
    await expect.poll(listRequests).toHaveLength(previousCount + 1)
    const { StartTime, EndTime } = await lastAsked('GetChuYuanBrList')
    const [start, end] = [StartTime, EndTime].map(text => text.slice(0, 10))
    await expect.element(buttonWith(`开始时间 ${start}`)).toBeVisible()
    await expect.element(buttonWith(`结束时间 ${end}`)).toBeVisible()
    return [start, end]
  }
  async function chooseRange(start: string, end: string) {
    chooseDays(start, end)
    await expect.poll(() => lastAsked('GetChuYuanBrList')).toMatchObject({ EndTime: `${end} 23:59:59` })
  }
  await signIn()
  await resumeAt('2036-12-31T23:50')
  open('html/Patient/ChuYuanBRList_win')
  await expect.poll(countLine).toMatch(/人数/)
  expect(await rangeAt('2037-01-01T00:02')).toEqual(['2036-12-01', '2037-01-01'])
  await chooseRange('2036-12-20', '2037-01-01')
  expect(await rangeAt('2037-01-02T00:30')).toEqual(['2036-12-20', '2037-01-02'])
  await chooseRange('2036-12-20', '2036-12-25')
  expect(await rangeAt('2037-01-03T00:30')).toEqual(['2036-12-20', '2036-12-25'])
  vi.useRealTimers()
  await hospital.setTime(Date.now())
})

test("each campus starts with its own department, and the ward list's choice stays as it is", async () => {
  await signIn(twoCampusDoctor)
  open('html/Patient/ChuYuanBRList_win')
  await expect.poll(countLine).toMatch(/^心血管内科/)
  await tab('桐川院区').click()
  await expect.poll(countLine).toMatch(/^康复医学科/)
  expect(await lastAsked('GetChuYuanBrList')).toMatchObject({
    KeShiID: rehabilitation.KeShiID,
    YuanQuMC: '2'
  })
  expect(storage.keys().filter(key => /ZhuYuanBR|dangQianKs/.test(key))).toEqual([])
})

test('a patient found by name opens with lab reports; an empty search sends no request', async () => {
  await signIn()
  open('html/Patient/ChuYuanBRCX_win', { title: '出院查询' })
  await expect.element(screen.getByText('请先搜索患者')).toBeVisible()
  await search('王')
  await expect.poll(() => rows().length).toBeGreaterThan(0)
  await buttonWith('清除').click()
  await expect.poll(rows).toEqual([])
  expect(await hospital.calls('GetChuYuanBRCX')).toEqual([{ BingRenXM: '王' }])

  await search('王')
  await buttonWith(/出院/).first().click()
  await expect.element(screen.getByText('血常规').first()).toBeVisible()
  expect(storage.get('病人姓名')).toContain('王')
})

test('the numbers of antibiotic use are those of the chosen department, which is kept for the next time', async () => {
  const countsText = () => document.querySelector('.counts')?.textContent
  await signIn()
  await hospital.answer('GetKangShengSSJTJ', '3,5,40,900')
  await hospital.answer('GetKangShengSSJ', Array(8).fill({ BingRenXM: '甲' }))
  open('html/Patient/ChuYuanBRKJYW_win')
  await expect.poll(countsText).toBe('总出院人数:900用药人数/出院人数：8/40先使用人数：3先送检人数：5')
  expect(rows()[0]).toContain('培养名称：暂无培养送检时间：暂无')

  await hospital.answer('GetKangShengSSJTJ', '查询失败')
  await buttonWith('心血管内科').click()
  await screen.getByRole('menuitemradio', { name: '康复医学科' }).click()
  await expect.poll(() => lastAsked('GetKangShengSSJTJ')).toMatchObject({ KeShiId: rehabilitation.KeShiID })
  await expect.poll(countsText).not.toMatch(/\d/)

  open('html/Patient/ChuYuanBRKJYW_win')
  await expect.element(buttonWith('康复医学科')).toBeVisible()
  await expect.poll(countsText).toMatch(/：\d+\/\d+/)
  expect(await lastAsked('GetKangShengSSJ')).toMatchObject({ KeShiId: rehabilitation.KeShiID, keyWord: '' })
})

test('opening a clinic visit clears the inpatient chosen before', async () => {
  await signIn()
  storage.set('病人ID', '2601001')
  const visit = { BingRenXM: '甲', NianLing: '30岁', JiuZhenID: '7', JiuZhenKH: '800' }
  await hospital.answer('GetMenZhenXX', [visit])
  open('html/Patient/MenZhenBR_win')
  await search('800')
  await buttonWith(/甲\s*\(30岁\)/).click()
  expect(await lastAsked('GetMenZhenXX')).toEqual({ KeyWord: '800' })
  expect((['ZhuYuanBZ', '病人ID', 'JiuZhenID', '患者姓名'] as const).map(key => storage.get(key))).toEqual([
    '0',
    '',
    '7',
    '甲'
  ])
})
