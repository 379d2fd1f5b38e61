import { storage } from '@/shell/storage'
import { bodyCalculators, fluidCalculators, sodiumCalculators } from './data/body'
import { breathingCalculators } from './data/breathing'
import { circulationCalculators, kidneyCalculators, metabolismCalculators } from './data/organs'

export const calculatorsByGroup = {
  人体常用公式: bodyCalculators,
  补钠计算: sodiumCalculators,
  '液、电解质补充计算': fluidCalculators,
  呼吸系统: breathingCalculators,
  循环系统: circulationCalculators,
  泌尿系统: kidneyCalculators,
  内分泌系统: metabolismCalculators
}

export const calculators = Object.values(calculatorsByGroup).flat()

export const findCalculatorByCode = (code: unknown) => calculators.find(item => item.code === code)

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
export const searchCalculators = (searchText: string) =>
  calculators.filter(({ code, title }) => code.includes(searchText) || title.includes(searchText))
