import { watch } from 'vue'
import { asText, type Loose } from '@/script/loose'
import type { ListedPatient } from '@/script/rows/registry'
import { storage } from '@/shell/storage'
import { topWindow, windows, type Window } from '@/shell/windows'

/** The keys that say whom a booking or an order is for, and the row's field that each takes. */
const fields = {
  患者ID: 'HuanZheID',
  患者姓名: 'XingMing',
  患者年龄: 'NianLing',
  患者性别: 'XingBie',
  患者手机号: 'ShouJiHao',
  患者身份证号: 'ShenFenZH',
  患者就诊卡号: 'JiuZhenKH'
} as const

export type AlliancePatient = Record<keyof typeof fields, string>
type Choices = Record<string, Loose>

const madeIn = new WeakMap<Window, Choices>()

/**
 * Stores choices that hold for all that opens above the window on top. A push may lead to another patient in the
 * middle of a booking: when those windows close, the choices of the ones below count again.
 */
export function keepChoices(choices: Choices): void {
  const window = topWindow()
  if (windows.length > 1) madeIn.set(window, { ...madeIn.get(window), ...choices })
  store(choices)
}

function store(choices: Choices) {
  for (const [key, value] of Object.entries(choices)) storage.set(key, value ?? '')
}

watch(
  () => windows.length,
  (now, before) => now < before && store(Object.assign({}, ...windows.map(window => madeIn.get(window)))),
  { flush: 'sync' }
)

/** Chooses the patient; `more` is `{ 住院标志 }` for those who know it. */
export function setAlliancePatient(row: Partial<ListedPatient>, more: { 住院标志?: Loose } = {}): void {
  const values = Object.entries(fields).map(([key, field]) => [key, row[field]])
  keepChoices({ ...Object.fromEntries(values), ...more })
}

/** The chosen patient. A page asks once, when it starts. */
export const alliancePatient = () =>
  Object.fromEntries(Object.keys(fields).map(key => [key, asText(storage.get(key))])) as AlliancePatient

/** "45" and "45岁" read the same; a baby's "8月" stays. */
export const ageText = (age: Loose) => asText(age).replace(/\d$/, '$&岁')
