import { reactive } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { answerMessage } from '../../../test/screen'
import { showPage } from '../testing'
import { useSharedForm } from './useSharedForm'

const titles = { phone: '手机号', text: '备注' }
type Record = { phone?: any; text?: any; tags?: string[] }

/** A form that began with `previousRecord` and holds `phoneRecord` now, about to be saved over `hospitalRecord`. */
async function openForm(
  previousRecord: Record,
  phoneRecord: Record,
  hospitalRecord?: Record | 'gone',
  separator?: '<br>'
) {
  const form = reactive({ ...previousRecord })
  const options = {
    loadRecord: async () => hospitalRecord && (hospitalRecord === 'gone' ? [] : [hospitalRecord]),
    formOf: (row: Record) => row,
    fieldTitles: titles,
    mergeableFields: ['text'],
    separator
  } as const
  const shared = await new Promise<ReturnType<typeof useSharedForm<Record, Record>>>(resolve =>
    showPage({
      setup() {
        resolve(useSharedForm<Record, Record>(form, options))
        return () => null
      }
    })
  )
  Object.assign(form, phoneRecord)
  return { form, shared }
}

test.each<[Record, Record, Record | 'gone', Record]>([
  // The record at first, what the user changes, the record after a colleague's change, and what is saved.
  [{ phone: '1', text: 'A' }, { text: 'B' }, { phone: '2', text: 'A' }, { phone: '2', text: 'B' }],
  [{ phone: '1', text: 'A' }, { phone: '2' }, { phone: '2', text: '' }, { phone: '2', text: '' }],
  [{ phone: '1' }, { phone: '2' }, 'gone', { phone: '2' }],
  // The hospital writes the same value in another way.
  [{ phone: '1' }, { phone: '2' }, { phone: 1 }, { phone: '2' }],
  [{ phone: '' }, { phone: '2' }, { phone: null }, { phone: '2' }],
  [{ text: '甲\n乙' }, { text: '甲' }, { text: '甲\r\n乙 ' }, { text: '甲' }],
  [{ text: '甲<br>乙' }, { text: '丙' }, { text: '<p>甲</p><p>乙</p>' }, { text: '丙' }],
  [{ text: '2026-12-28' }, { text: '2026-12-30' }, { text: '2026/12/28 00:00:00' }, { text: '2026-12-30' }],
  [{ tags: ['1', '2'] }, { tags: ['2', '3'] }, { tags: ['1', '2', '4'] }, { tags: ['2', '4', '3'] }]
])(
  '%j, %j here and %j elsewhere: %j is saved without a question',
  async (previousRecord, phoneRecord, hospitalRecord, savedRecord) => {
    const { form, shared } = await openForm(previousRecord, phoneRecord, hospitalRecord)
    expect(await shared.mergeBeforeSave()).toBe(true)
    expect(form).toEqual(savedRecord)
  }
)

test.each<[string, string, string, string, string, string, '<br>'?]>([
  // The text at first, the colleague's text, the user's text, words of the question, its answer, and what is saved.
  [
    '胸痛。',
    '胸痛。对碘过敏！',
    '胸痛。已行心电图',
    '其他设备：…对碘过敏！',
    '其他设备的',
    '胸痛。对碘过敏！'
  ],
  ['胸痛。', '胸痛。对碘过敏！', '胸痛。已行心电图', '本机：…已行心电图', '本机的', '胸痛。已行心电图'],
  [
    '胸痛。',
    '胸痛。对碘过敏！',
    '胸痛。已行心电图',
    '其他设备：…对',
    '都保留',
    '胸痛。对碘过敏！\n已行心电图'
  ],
  ['胸痛', '胸痛\n对碘过敏', '胸痛\n已行心电图', '其他设备：…对', '都保留', '胸痛\n对碘过敏\n已行心电图'],
  ['', '血钾3.5', '血钾3.8', '其他设备：血钾3.5', '都保留', '血钾3.5\n血钾3.8'],
  // Both have changed the text, but at different places.
  [
    '胸痛。\r\n地高辛0.25mg。平稳。',
    '胸痛。\n地高辛0.25mg。平稳。对碘过敏！',
    '胸痛。\n地高辛0.125mg。平稳。',
    '本机：…地高辛0.125mg。',
    '都保留',
    '胸痛。\n地高辛0.125mg。平稳。对碘过敏！'
  ],
  ['胸痛。平稳。', '头痛。平稳。', '胸痛。', '本机：删去“平稳。”', '都保留', '头痛。'],
  ['胸痛\n平稳', '平稳', '胸痛\n平稳，出院', '其他设备：删去“胸痛”', '都保留', '平稳，出院'],
  [
    '<p>胸痛。</p>',
    '<p>胸痛。对碘过敏</p>',
    '<p>胸痛。已行心电图</p>',
    '其他设备：…对碘过敏',
    '都保留',
    '<p>胸痛。对碘过敏</p><br>已行心电图<p></p>',
    '<br>'
  ],
  [
    '胸痛<div>平稳</div>',
    '胸痛<div>平稳</div><div>对碘过敏</div>',
    '头痛<div>平稳</div>',
    '本机：头痛',
    '都保留',
    '头痛<div>平稳</div><div>对碘过敏</div>',
    '<br>'
  ]
])(
  '%s: %s elsewhere and %s here, %s: %s gives %s',
  async (previousText, hospitalText, phoneText, question, answer, savedText, separator) => {
    const { form, shared } = await openForm(
      { text: previousText },
      { text: phoneText },
      { text: hospitalText },
      separator
    )
    const merge = shared.mergeBeforeSave()
    await answerMessage(question, answer)
    expect(await merge).toBe(true)
    expect(form.text).toBe(savedText)
    // The user is asked only once.
    form.text += '。'
    expect(await shared.mergeBeforeSave()).toBe(true)
  }
)

test.each<[string, { sent: string; isAnswered: boolean }[], number, string, Record, string]>([
  // The saves, the seconds since, the phone number that the hospital answers, what is typed then, the number saved.
  ['an outdated answer undoes nothing', [{ sent: '2', isAnswered: true }], 20, '1', { text: 'B' }, '2'],
  ['a colleague has put the phone back', [{ sent: '2', isAnswered: true }], 40, '1', { text: 'B' }, '1'],
  [
    'a colleague has undone an unanswered save',
    [
      { sent: '2', isAnswered: false },
      { sent: '3', isAnswered: true }
    ],
    40,
    '2',
    { text: 'B' },
    '2'
  ],
  ['an unanswered save has succeeded', [{ sent: '2', isAnswered: false }], 3600, '2', { phone: '23' }, '23'],
  ['an unanswered save is undone here', [{ sent: '2', isAnswered: false }], 3600, '2', { phone: '1' }, '1']
])('%s', async (_, saves, seconds, answeredPhone, typedFields, savedPhone) => {
  onTestFinished(() => void vi.useRealTimers())
  const record = { phone: '1', text: 'A' }
  const { form, shared } = await openForm(record, {}, record)
  for (const { sent, isAnswered } of saves) {
    form.phone = sent
    await shared.mergeBeforeSave()
    if (isAnswered) shared.markSaved()
  }
  vi.setSystemTime(Date.now() + seconds * 1000)
  record.phone = answeredPhone
  Object.assign(form, typedFields)
  expect(await shared.mergeBeforeSave()).toBe(true)
  expect(form).toEqual({ text: 'A', ...typedFields, phone: savedPhone })
})

test('the user is asked about a field only by a save that sends it', async () => {
  const previousRecord = { phone: '1', text: 'A' }
  const { form, shared } = await openForm(
    previousRecord,
    { phone: '2', text: 'B' },
    { phone: '3', text: 'A' }
  )
  expect(await shared.mergeBeforeSave(['text'])).toBe(true)
  expect(form).toEqual({ phone: '2', text: 'B' })
  const merge = shared.mergeBeforeSave()
  await answerMessage('其他设备：3', '其他设备的')
  expect(await merge).toBe(true)
  expect(form).toEqual({ phone: '3', text: 'B' })
})

test('when the record cannot be read, the user is told that nothing is saved, and what was typed stays', async () => {
  const { form, shared } = await openForm({ phone: '1' }, { phone: '2' }, undefined)
  expect([await shared.mergeBeforeSave(), form.phone, shared.isChanged()]).toEqual([false, '2', true])
  await answerMessage('没有保存')
})
