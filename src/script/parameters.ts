import { readJson } from './json'
import type { HospitalParameters } from './rows/parameters'
import { session } from './session'

type ParameterName = keyof HospitalParameters

let parsedParameters: { text: unknown; parameters: HospitalParameters } = { text: '', parameters: {} }

/** All parameters of the user's hospital; empty before the first sign-in. */
export function hospitalParameters(): HospitalParameters {
  const text = session('YiYuanDZCS')
  if (text !== parsedParameters.text) parsedParameters = { text, parameters: readJson(text) ?? {} }
  return parsedParameters.parameters
}

/** A parameter of the user's hospital as text; '' when it is not set. */
export const hospitalParameter = (name: ParameterName): string =>
  String(hospitalParameters()[name] ?? '').trim()

/** Whether a parameter is 1, as number or text. */
export const isParameterOn = (name: ParameterName): boolean => hospitalParameter(name) === '1'

/** Whether a parameter is 0, as number or text. For two parameters, only the text "0" counts. */
export function isParameterOff(name: ParameterName): boolean {
  const value = hospitalParameters()[name]
  return hospitalParameter(name) === '0' && (value !== 0 || !['邮件发送', 'BingChengImgReset'].includes(name))
}

export const parameterItems = (name: ParameterName): string[] =>
  hospitalParameter(name).split(',').filter(Boolean)

/** What a feature does at the user's hospital: `valueByHospital({ '0009': 'item' }, 'json')`. */
export const valueByHospital = <T, F = T>(values: Record<string, T>, defaultValue: F): T | F => {
  const hospitalId = session('CS_HospitalID')
  return Object.hasOwn(values, hospitalId) ? values[hospitalId] : defaultValue
}

export const isAtHospital = (...hospitalIds: string[]): boolean =>
  hospitalIds.includes(session('CS_HospitalID'))
