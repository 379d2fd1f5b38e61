import { storage } from '@/shell/storage'
import { body, fluids, sodium } from './data/body'
import { breathing } from './data/breathing'
import { circulation, kidneys, metabolism } from './data/organs'

export const groups = {
  人体常用公式: body,
  补钠计算: sodium,
  '液、电解质补充计算': fluids,
  呼吸系统: breathing,
  循环系统: circulation,
  泌尿系统: kidneys,
  内分泌系统: metabolism
}

export const calculators = Object.values(groups).flat()

export const calculatorOf = (code: unknown) => calculators.find(one => one.code === code)

/** Stores the codes and the titles in the same order. */
export function toolsValue(): void {
  storage.set(
    'YXtools_DM',
    calculators.map(({ code }) => code)
  )
  storage.set(
    'YXtools_NAME',
    calculators.map(({ title }) => title)
  )
}

/** Searches codes and titles. Letter case matters. */
export const findCalculators = (word: string) =>
  calculators.filter(({ code, title }) => code.includes(word) || title.includes(word))
