import { expect, test } from 'vitest'
import type {
  RunningFormField,
  StartFormField,
  WorkflowHistoryEntry,
  WorkflowStepOptions
} from '@/script/rows/workflow'
import { storage } from '@/shell/storage'
import { dayOf, isTicked, readEntries, formRulesOf, toRunningField, fieldText, toStartField } from './fields'
import { mergeForms } from './mergeForms'
import { getShort } from './withoutYear'
import {
  groupByDepartment,
  isHandledByUser,
  participantLabelOf,
  operationRulesFor,
  operationsOf,
  participantsOf,
  withToggledEntry
} from './steps'

const signOffText = '林知远 2024-05-06 08:00:00'
const createRunningField = (record: Partial<RunningFormField>) =>
  toRunningField({ NAME: '事由', ZDPB: 0, ...record }, signOffText)
const messageOf = (rules: [unknown, string][]) => rules.find(([isBroken]) => isBroken)?.[1]
const QZFW = '同意^1/不同意^2'

test.each<[Partial<RunningFormField>, string, string]>([
  [{ LX: '1', SX: '4', QZFW, ZDPB: '0' }, 'choice', 'editable'],
  [{ LX: 1, SX: 4, QZFW: null, CD: 50 }, 'line', 'editable'],
  [{ LX: 2, SX: 4 }, 'tick', 'editable'],
  [{ LX: 4 }, 'date', 'editable'],
  [{ CD: '51' }, 'lines', 'editable'],
  [{}, 'line', 'locked'],
  [{ CD: 50, ZDPB: 1 }, 'line', 'locked'],
  [{ CD: 50, ZDPB: null }, 'line', 'locked']
])('the running field %j is a %s, %s', (record, kind, access) => {
  expect(createRunningField(record)).toMatchObject({ kind, access })
})

test.each<[Partial<StartFormField>, object]>([
  [
    { SHUXING: 4, SHUXINGQF: 0, QUZHIFW: QZFW },
    { kind: 'choice', value: '' }
  ],
  [{ SHUXING: '4', SHUXINGQF: '1', QUZHIFW: QZFW }, { kind: 'choices' }],
  [
    { SHUXING: 4, SHUXINGQF: 0, QUZHIFW: ' ', LEIXING: 4, CHANGDU: 8 },
    { kind: 'date', maxLength: undefined }
  ],
  [
    { CHANGDU: 51, Value: '照旧' },
    { kind: 'lines', value: '照旧' }
  ],
  [
    { ZHUJIAN: 1, Value: '17' },
    { kind: 'line', value: '' }
  ]
])('the start field %j', (record, field) => {
  expect(toStartField({ LIEMINGC: '事由', ...record })).toMatchObject(field)
})

test('only an empty sign-off field that is due is signed', () => {
  const field = { NAME: '签字', SX: 9, ZDPB: 0, CD: 50 }
  expect(createRunningField(field).value).toBe(signOffText)
  expect(createRunningField({ ...field, Value: '顾明哲' }).value).toBe('顾明哲')
  expect(createRunningField({ ...field, ZDPB: 1 }).value).toBeUndefined()
  expect(toRunningField(field)).toMatchObject({ value: undefined, access: 'shown' })
})

test.each<[Partial<RunningFormField>, string | undefined]>([
  [{ WEIKONG: '0', Value: null, ZDPB: 1 }, '事由不能为空'],
  [{ WEIKONG: 0, LX: 2, SX: 4, Value: false }, undefined],
  [{ CD: 3, Value: '一二三' }, undefined],
  [{ CD: 3, Value: '一二三四' }, '事由长度不能超过3'],
  [{ CD: 3, LX: 4, Value: '2024-05-06' }, undefined],
  [{ Value: '没有上限' }, undefined]
])('the check of %j says %s', (record, text) => {
  expect(messageOf(formRulesOf([createRunningField(record)]))).toBe(text)
})

test.each<[object, object, string[]?]>([
  [{ 会签: '王芳' }, { 会签: '王芳' }],
  [{ 数量: '5', 签字: '王芳' }, { 签字: '王芳' }, ['数量：3（将替换“5”）']],
  [{ '签字*': '乙' }, { '签字*': '乙' }, ['签字：乙']],
  [{ 备注: '已核', 意见: '王芳' }, { 备注: '已核', 意见: '王芳 应先招标' }, ['意见：王芳 应先招标']],
  [{ 短评: '王芳同意' }, { 短评: '王芳同意' }, ['短评：王芳同意']],
  [
    { 意见: '应先招标 王芳', 批注: '甲 同意 乙 不同意' },
    { 意见: '应先招标 王芳', 批注: '甲 同意 乙 不同意 丙 同意' },
    ['意见：应先招标 王芳', '批注：甲 同意 乙 不同意 丙 同意']
  ],
  [{ 结果: '1', 加急: true }, {}, ['结果：不同意（将替换“同意”）', '加急：否（将替换“是”）']]
])('where colleagues have written %j, the user sends %j', (latestValues, sentValues, changes = []) => {
  const settingsByName: Record<string, Partial<RunningFormField>> = {
    数量: { SX: 0 },
    短评: { CD: 5 },
    结果: { LX: 1, SX: 4, QZFW },
    加急: { LX: 2, SX: 4 }
  }
  const createForm = (valueByName: object): RunningFormField[] =>
    Object.entries(valueByName).map(([name, Value]) => ({
      NAME: name.replace('*', ''),
      Value,
      SX: 9,
      ZDPB: name.endsWith('*') ? 1 : 0,
      ...settingsByName[name]
    }))
  const loadedValues = {
    数量: '2',
    会签: null,
    '签字*': '甲',
    签字: null,
    备注: null,
    意见: null,
    短评: null,
    批注: '甲 同意',
    结果: null,
    加急: null
  }
  const editedValues = {
    ...loadedValues,
    数量: '3',
    签字: '我',
    备注: '',
    意见: '应先招标',
    短评: '不妥',
    批注: '甲 同意 丙 同意',
    结果: '2',
    加急: false
  }
  const mergeForm = (latestForm: RunningFormField[]) =>
    mergeForms(latestForm, createForm(loadedValues), createForm(editedValues), '我')
  const valuesOf = (form: RunningFormField[] = []) => form.map(({ Value }) => Value ?? '')
  const sentForm = mergeForm(createForm({ ...loadedValues, ...latestValues }))
  expect(valuesOf(sentForm?.form)).toEqual(valuesOf(createForm({ ...editedValues, ...sentValues })))
  expect(sentForm?.changedTexts).toEqual(changes)
  expect(mergeForm(createForm({ 新增: '', ...loadedValues }))).toBeUndefined()
})

test('values as they are shown', () => {
  const fieldTexts = ['2', 2, '9', null].map(Value =>
    fieldText(createRunningField({ LX: 1, SX: 4, QZFW, Value }))
  )
  expect(fieldTexts).toEqual(['不同意', '不同意', '9', ''])
  expect([true, 'true', '1', false, 'false', 'False', '', null].filter(isTicked)).toEqual([true, 'true', '1'])
  expect(['20240506', '2024/5/6 0:00', '待定'].map(dayOf)).toEqual(['2024-05-06', '2024-05-06', ''])
  expect(['2024-05-06 08:30', '05-06', null].map(getShort)).toEqual(['05-06 08:30', '05-06', ''])
  expect(['{', 'null', '{}', null].flatMap(LiuChengNR => readEntries({ LiuChengNR }))).toEqual([])
})

const stepOptions: WorkflowStepOptions = {
  RenWuID: '7',
  BoHuiFQRMC: '驳回',
  BoHuiFQRID: 13,
  ShangYiBMC: '退回;科室;',
  ShangYiBID: '0',
  XiaYiBMC: '提交;',
  XiaYiBID: '11',
  CanYuZhe: '11:王芳,内科||2:李明,外科,x||||3:||1:王芳,内科'
}

test('handlers are required only if the item can also be rejected', () => {
  const [nextOperation, backOperation, rejectOperation] = operationsOf(stepOptions)
  expect([nextOperation.label, backOperation.label, rejectOperation.label]).toEqual([
    '提交',
    '退回科室;',
    '驳回'
  ])
  expect(messageOf(operationRulesFor(stepOptions, undefined, []))).toBe('请选择操作')
  expect(messageOf(operationRulesFor(stepOptions, backOperation, ['1:王芳,内科']))).toBe('请选择操作')
  expect(messageOf(operationRulesFor(stepOptions, nextOperation, []))).toBe('请选择后续处理人')
  expect(messageOf(operationRulesFor(stepOptions, rejectOperation, []))).toBeUndefined()
  expect(messageOf(operationRulesFor({ ...stepOptions, BoHuiFQRMC: '' }, nextOperation, []))).toBeUndefined()
  expect(messageOf(operationRulesFor({ ...stepOptions, CanYuZhe: null }, nextOperation, []))).toBeUndefined()
})

test.each([
  [true, ['林知远 同意']],
  [true, ['林知远 同意', '顾明哲 --']],
  [false, ['林知远 同意', '林知远 --']],
  [false, ['林知远 同意', '顾明哲 同意']],
  [false, ['林知远 不同意']],
  [false, []]
])('whether the user’s opinion 同意 has been saved is %s after the steps %j', (isHandled, steps) => {
  storage.set('YongHuXM', '林知远')
  const history = steps.map(step => {
    const [ShenPiRen, ChuLiYJ] = step.split(' ')
    return { ShenPiRen, ChuLiYJ, ChuLiZT: ChuLiYJ } as WorkflowHistoryEntry
  })
  expect(isHandledByUser(history, '同意')).toBe(isHandled)
})

test('people are grouped by department, and an entry that is part of another is a different person', () => {
  const groups = groupByDepartment(participantsOf(stepOptions.CanYuZhe))
  expect(groups.map(({ department, people }) => `${department}${people.length}`)).toEqual(['内科2', '外科1'])
  const bothEntries = groups[0].people.map(({ entry }) => entry).reduce(withToggledEntry, [])
  expect(bothEntries).toEqual(['11:王芳,内科', '1:王芳,内科'])
  expect(withToggledEntry(bothEntries, '1:王芳,内科')).toEqual(['11:王芳,内科'])
})

test('namesakes get different labels', () => {
  const people = participantsOf('1:王芳,内科||2:王芳,外科||3:李明,内科||4:李明,内科||5:赵四,内科')
  const labels = people.map(person => participantLabelOf(person, people))
  expect(labels).toEqual(['王芳(内科)', '王芳(外科)', '李明(3)', '李明(4)', '赵四'])
})
