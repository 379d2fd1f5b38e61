/** The hint prevents a likely mistake, such as a wrong unit. */
export type Quantity = [label: string, unit?: string, hint?: string]

export interface Calculator {
  code: string
  title: string
  /** The first is chosen at the start. */
  options?: string[]
  inputs: Quantity[]
  /** Gets the inputs in their order, and the position of the chosen option. */
  formula: (values: number[], optionIndex: number) => number
  /** Decimal places; absent: 2. */
  decimals?: 4
  result: Quantity
  /** The formula in words, then what one must know to use it. What follows "^", up to a blank, is an exponent. */
  reference: string[]
  /** To compare the result with; the first row holds the headings. */
  ranges?: { title: string; rows: string[][] }
  startsFocused?: true
  resetsResult?: true
}

/** For a quotient that is itself a divisor: NaN in place of Infinity, which would give a false result of 0. */
export const divideOrNaN = (dividend: number, divisor: number) => (divisor ? dividend / divisor : NaN)

const decimalPattern = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i

/** The first input that isn't a number, with the message for it. */
export function checkValue({ inputs }: Calculator, inputTexts: string[]) {
  for (const [index, [label]] of inputs.entries()) {
    const text = (inputTexts[index] ?? '').trim()
    if (!text) return { index, message: `请填写${label}。` }
    if (!decimalPattern.test(text) || !Number.isFinite(Number(text)))
      return { index, message: `${label}格式错误！` }
  }
}

/** The result for inputs that passed the check; undefined where the formula has none. */
export function calculateResult({ formula, decimals }: Calculator, inputTexts: string[], optionIndex = 0) {
  const value = formula(inputTexts.map(Number), optionIndex)
  if (!Number.isFinite(value)) return undefined
  return value.toLocaleString('en', {
    minimumFractionDigits: decimals ?? 2,
    maximumFractionDigits: decimals ?? 2,
    roundingMode: 'halfEven',
    signDisplay: 'negative',
    useGrouping: false
  })
}
