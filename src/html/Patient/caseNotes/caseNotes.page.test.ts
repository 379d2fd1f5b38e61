import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openFurtherRecord, setPatient } from '@/kit/patientContext'
import { drag } from '@/kit/testing'
import type { CaseNote } from '@/script/rows/notes'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { isWindowOpen } from '@/shell/windows'
import { countLine } from '../../../../test/lists'
import { startRecord } from '../../../../test/record'
import { answerMessage, buttonWith } from '../../../../test/screen'
import { openCaseNoteEditor, openCaseNoteList } from '../parts/caseNotes'

const { hospital, open, enterWard, lastAsked } = await startRecord()
const [patient, otherPatient] = await enterWard()
const noteField = screen.getByRole('textbox', { name: '病历内容' })

test('a note needs a category and a text, survives a failed save, and can be found and deleted', async () => {
  open('html/Patient/AddBingLiBR_win', { title: '查房病历' })
  await expect.element(screen.getByText(/^心血管内科：\d+人$/)).toBeVisible()
  await buttonWith(new RegExp(patient.BingRenXM)).click()
  await noteField.fill(' ')
  await buttonWith('完成').click()
  await answerMessage('请选择病历类别')
  await buttonWith(/病历类别/).click()
  await buttonWith('抢救记录').click()
  await buttonWith('完成').click()
  await answerMessage('请录入病历内容')
  expect(await hospital.calls('SaveBingLiYY')).toEqual([])

  await noteField.fill('血钾<3.5')
  await hospital.fail('SaveBingLiYY', { refuse: '维护中' })
  await buttonWith('完成').click()
  await answerMessage('维护中')
  await buttonWith('完成').click()
  await answerMessage('保存成功')
  // A saved note leaves no draft behind, although its form is still open.
  expect(storage.keys().join()).not.toContain('typed ')
  const savedFields = { ID: '0', BingRenID: patient.BingRenID, BingLiBT: '抢救记录', BingLiNR: '血钾<3.5' }
  expect(await lastAsked('SaveBingLiYY')).toMatchObject(savedFields)
  await expect.poll(() => isWindowOpen('AddBingLi_frm')).toBe(false)

  await screen.getByPlaceholder('请输入病人姓名、床号、病历名称').fill('出院')
  await buttonWith('搜索').click()
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  await buttonWith('清除').click()
  await expect.element(buttonWith(/抢救记录/)).toBeVisible()
  await drag(buttonWith(/抢救记录/), -120)
  await buttonWith('删除').click()
  await buttonWith('确定').click()
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
})

test('a list of patients that fails to load shows no count', async () => {
  open('html/Patient/AddBingLiBR_win', { title: '查房病历' })
  await expect.poll(countLine).toMatch(/\d+人$/)
  await hospital.fail('GetZhuYuanBRList', { status: 500 })
  await buttonWith('科室').click()
  await screen.getByRole('radio', { name: '本人' }).click()
  await expect.poll(countLine).toBe('')
})

test('a listed note imports from its own patient and is saved for them, whoever is the current one', async () => {
  const note = {
    ID: '9',
    BingRenID: patient.BingRenID,
    BingRenXM: patient.BingRenXM,
    ChuangWeiHao: 1,
    BingLiBT: '日常'
  }
  const BingLiNR = '<b>原文</b><img src="x" onerror="document.title = \'ran\'">'
  await hospital.answer('GetBingLiYYList', [{ ...note, BingLiNR }], 2)
  open('empty')
  setPatient(otherPatient)
  openCaseNoteList('语音病历')
  await buttonWith(/日常/).click()
  await expect.element(noteField).toHaveTextContent('原文')
  expect(document.querySelector('[onerror]')).toBeNull()

  await buttonWith('引入检验').click()
  await buttonWith(/心肌标志物/)
    .first()
    .click()
  await screen.getByLabelText(/肌酸激酶/).click()
  await screen.getByLabelText(/肌钙蛋白/).click()
  await buttonWith(/血常规/)
    .first()
    .click()
  await screen.getByLabelText(/白细胞计数/).click()
  await screen.getByLabelText(/白细胞计数/).click()
  await buttonWith(/心肌标志物/)
    .first()
    .click()
  await screen.getByLabelText(/肌酸激酶/).click()
  await buttonWith('完 成').click()
  await expect.element(noteField).toHaveTextContent(/^原文[\d-]+ 血清 肌钙蛋白I：[\d.]+ng\/mL; 。$/)
  expect(await lastAsked('GetJianYanBG')).toMatchObject({ BingRenID: patient.BingRenID })

  await buttonWith('引入病历').click()
  await buttonWith(/入院记录/).click()
  await expect.element(screen.getByText('青霉素过敏。')).toBeVisible()
  await hospital.fail('GetBingChengNR', { refuse: '维护中' })
  await buttonWith(/首次病程记录/).click()
  await answerMessage('维护中')
  await expect.element(buttonWith(/入院记录/)).toHaveAttribute('aria-pressed', 'true')
  await buttonWith('完 成').click()

  // Two sentences with a pause, then silence.
  for (const wordStr of ['今日', '无胸痛', ''])
    answerNext('speech', [{ success: true, wordStr, eventType: 'record_end' }])
  await buttonWith('点击开始录音').click()
  await expect.element(noteField).toHaveTextContent(/青霉素过敏.*今日无胸痛$/)
  await expect.element(buttonWith('点击开始录音')).toBeVisible()
  await hospital.answer('SaveBingLiYY', null)
  await buttonWith('完成').click()
  await answerMessage('保存成功')
  expect(await lastAsked('SaveBingLiYY')).toMatchObject({
    ID: '9',
    BingRenID: patient.BingRenID,
    ChuangWeiHao: 1
  })
})

test('a note without a patient’s number imports from nobody, although another patient is the current one', async () => {
  await hospital.answer('GetBingLiYYList', [{ ID: '9', BingRenID: null, BingLiBT: '日常' }], 2)
  open('empty')
  setPatient(otherPatient)
  openCaseNoteList('语音病历')
  await buttonWith(/日常/).click()
  for (const name of ['引入病历', '引入检验', '引入检查']) {
    await buttonWith(name).click()
    await expect.element(screen.getByText('没有病人编号，无法查询')).toBeVisible()
    await buttonWith('返回').click()
  }
})

test('a dictated note opened from the list of typed notes is still edited as markup', async () => {
  const notes = ['血钾 2.6<br>予补钾&nbsp;复查', '血钾<3.5'].map((BingLiNR, ID) => ({
    ID,
    BingLiNR,
    BingLiBT: `第${ID}份`
  }))
  await hospital.answer('GetBingLiYYList', notes, 4)
  open('empty')
  openCaseNoteList()
  await buttonWith(/第0份/).click()
  await expect.poll(() => (noteField.element() as HTMLElement).innerText).toBe('血钾 2.6\n予补钾\u00a0复查')
  await buttonWith('返回').click()
  await buttonWith(/第1份/).click()
  await expect.element(noteField).toHaveValue('血钾<3.5')
})

test('a note opens with the text last saved on another device, and not at all if it is deleted or fails to load', async () => {
  const note = { ID: '9', BingLiBT: '日常', BingLiNR: '平稳' }
  const setNotes = (notes: object[]) => hospital.answer('GetBingLiYYList', notes)
  await setNotes([note])
  open('empty')
  openCaseNoteList()
  await expect.element(buttonWith(/日常/)).toBeVisible()
  await hospital.fail('GetBingLiYYList', { refuse: '维护中' })
  await buttonWith(/日常/).click()
  await answerMessage('维护中')
  await setNotes([{ ...note, BingLiNR: '平稳。青霉素皮试阳性，禁用！' }])
  await buttonWith(/日常/).click()
  await expect.element(noteField).toHaveValue('平稳。青霉素皮试阳性，禁用！')
  await buttonWith('返回').click()
  await setNotes([])
  await buttonWith(/日常/).click()
  await expect.element(screen.getByText('内容已有变化，列表已更新')).toBeVisible()
  expect(isWindowOpen('AddBingLi_frm')).toBe(false)
})

test('a save keeps what another device has added, and completes while a push has opened another record', async () => {
  const item = {
    ID: 9,
    ...patient,
    BingLiBT: '日常',
    BingLiNR: '平稳',
    ChuangJianSJ: null
  } as unknown as CaseNote
  open('empty')
  openCaseNoteEditor(patient.BingRenXM, '01', { item })
  await screen.getByLabelText('病历类别').fill('查房')
  await hospital.answer('GetBingLiYYList', [{ ...item, ID: '9', BingLiNR: '平稳。青霉素皮试阳性，禁用！' }])
  await hospital.answer('SaveBingLiYY', null)
  await hospital.hold('GetBingLiYYList', 1)
  await buttonWith('完成').click()
  openFurtherRecord(otherPatient)
  await hospital.release('GetBingLiYYList', 0)
  const savedFields = { BingLiBT: '查房', BingLiNR: '平稳。青霉素皮试阳性，禁用！' }
  await expect.poll(() => lastAsked('SaveBingLiYY')).toMatchObject(savedFields)
  await answerMessage('保存成功')
})

test('a failed save names its note when another record is open above', async () => {
  open('empty')
  openCaseNoteEditor(patient.BingRenXM, '01', {
    item: { ID: 9, ...patient, BingLiBT: '日常', BingLiNR: '平稳' } as any
  })
  await hospital.fail('GetBingLiYYList', { refuse: '维护中' })
  await hospital.hold('GetBingLiYYList', 1)
  await buttonWith('完成').click()
  openFurtherRecord(otherPatient)
  await hospital.release('GetBingLiYYList', 0)
  await answerMessage('(病历)：维护中')
})

test('an import takes only the visible text of a note, with its selected options and typed values', async () => {
  const BingChengJLNR =
    '<p>拟行<select><option>左侧<option selected>右侧</select>疝修补，体重<input value="65">kg</p><p hidden>作废</p>'
  await hospital.answer('GetBingChengNR', [{ BingChengJLNR }])
  open('empty')
  openCaseNoteEditor(patient.BingRenXM, '01', { type: '语音病历' })
  await buttonWith('引入病历').click()
  await buttonWith(/入院记录/).click()
  await expect.element(screen.getByText(/疝修补/)).toBeVisible()
  await buttonWith('完 成').click()
  await expect.element(noteField).toHaveTextContent(/^拟行右侧疝修补，体重65kg$/)
})

test('imported findings are saved as the page showed them', async () => {
  const JianChaSJ =
    '<p><select><option>左<option selected>右</select>肺结节</p><p style="display: none">作废</p>'
  await hospital.answer('GetJianChaBG', [{ JianChaID: '3', XiangMuMC: '胸部CT' }])
  await hospital.answer('GetJianChaBGMX', [{ JianChaSJ }])
  const note = { ID: 9, BingRenID: patient.BingRenID, BingLiBT: '日常', BingLiNR: '' }
  await hospital.answer('GetBingLiYYList', [note], 2)
  await hospital.answer('SaveBingLiYY', null)
  open('empty')
  openCaseNoteList('语音病历')
  await buttonWith(/日常/).click()
  await buttonWith('引入检查').click()
  await buttonWith('胸部CT').click()
  await screen.getByLabelText('检查所见').click()
  await buttonWith('完 成').click()
  await expect.element(noteField).toHaveTextContent('右肺结节')
  await buttonWith('完成').click()
  await answerMessage('保存成功')
  expect((await lastAsked('SaveBingLiYY')).BingLiNR).toMatch(
    /^ <\/br> 检查所见：<p>右肺结节<\/p><p[^>]*><\/p>$/
  )
})

test('an import for a newborn says that the record may be the mother’s', async () => {
  open('empty')
  setPatient({ ...patient, BingRenXM: '秦诗琪之女', YingErID: '1' })
  openCaseNoteEditor('秦诗琪之女', '01', { type: '语音病历' })
  await buttonWith('引入检验').click()
  await expect.element(screen.getByRole('heading', { name: '引入检验（或其母亲）' })).toBeVisible()
})

test("a draft stays as it is while another patient's note is written above it", async () => {
  open('empty')
  setPatient(patient)
  openCaseNoteEditor(patient.BingRenXM, '01', { type: '语音病历' })
  await noteField.fill('写到一半')
  setPatient(otherPatient)
  openCaseNoteEditor(otherPatient.BingRenXM, '02', { type: '语音病历' })
  await expect.poll(() => noteField.elements().map(box => box.textContent)).toEqual([''])
  await buttonWith(/病历类别/).click()
  await buttonWith('抢救记录').click()
  await buttonWith('引入病历').click()
  await buttonWith(/入院记录/).click()
  await expect.element(screen.getByText('主诉：')).toBeVisible()
  await buttonWith('完 成').click()
  await expect.element(noteField).toHaveTextContent(otherPatient.BingRenXM)
  await buttonWith('返回').click()
  await answerMessage('病历尚未保存')
  await expect.element(noteField).toHaveTextContent(/^写到一半$/)
  await expect.element(buttonWith(/病历类别.*请选择/)).toBeVisible()
})

test('leaving with an edited category asks first', async () => {
  const note = {
    ID: '9',
    BingRenID: patient.BingRenID,
    BingRenXM: patient.BingRenXM,
    BingLiBT: '日常',
    BingLiNR: '平稳'
  }
  await hospital.answer('GetBingLiYYList', [note], 2)
  open('empty')
  openCaseNoteList()
  await buttonWith(/日常/).click()
  await screen.getByRole('textbox', { name: '病历类别' }).fill('抢救记录')
  await buttonWith('返回').click()
  await answerMessage('病历尚未保存')
})
