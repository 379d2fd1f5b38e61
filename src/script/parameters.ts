import { readJson } from './json'
import type { HospitalParameters } from './rows/parameters'
import { session } from './session'

type Parameter = keyof HospitalParameters

let parsed: { text: unknown; set: HospitalParameters } = { text: '', set: {} }

/** All parameters of the user's hospital; empty before the first sign-in. */
export function hospitalParameters(): HospitalParameters {
  const text = session('YiYuanDZCS')
  if (text !== parsed.text) parsed = { text, set: readJson(text) ?? {} }
  return parsed.set
}

/** A parameter of the user's hospital as text; '' when it is not set. */
export const parameter = (name: Parameter): string => String(hospitalParameters()[name] ?? '')

/** Whether a parameter is 1, as number or text. */
export const isOn = (name: Parameter): boolean => parameter(name) === '1'

/** Whether a parameter is 0, as number or text. For two parameters, only the text "0" counts. */
export function isOff(name: Parameter): boolean {
  const value = hospitalParameters()[name]
  return value === '0' || (value === 0 && name !== '邮件发送' && name !== 'BingChengImgReset')
}

export const parameterList = (name: Parameter): string[] => parameter(name).split(',').filter(Boolean)

/** What a feature does at the user's hospital: `byHospital({ '0009': 'item' }, 'json')`. */
export const byHospital = <T, F = T>(rules: Record<string, T>, otherwise: F): T | F => {
  const code = session('CS_HospitalID')
  return Object.hasOwn(rules, code) ? rules[code] : otherwise
}

export const atHospital = (...codes: string[]): boolean => codes.includes(session('CS_HospitalID'))
