import { asCode, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { InpatientOrder } from '@/script/rows/orders'
import { isRealTime, parseServerDate, renderTimeLong } from '@/script/serverDates'

/** An order's piece of the bracket that joins its group. */
export type BracketPart = 'top' | 'middle' | 'bottom' | undefined

export const isSameGroup = (one?: InpatientOrder, other?: InpatientOrder) =>
  !equals(one?.YiZhuZH, '', 0) && equals(one?.YiZhuZH, other?.YiZhuZH)

export function bracketPartOf<Row extends object>(
  rows: Row[],
  position: number,
  areGrouped: (one?: Row, other?: Row) => boolean = isSameGroup
): BracketPart {
  const joinsNext = areGrouped(rows[position], rows[position + 1])
  if (areGrouped(rows[position], rows[position - 1])) return joinsNext ? 'middle' : 'bottom'
  return joinsNext ? 'top' : undefined
}

/** Orders of a category without a filter pass every filter, so that none is lost. */
export const passesCategoryFilter = ({ YiZhuLB }: InpatientOrder, category: string) =>
  !equals(YiZhuLB, '药品', '诊疗') || equals(YiZhuLB, category)

/**
 * Whether an order counts as "未停" or "已停". One with a stop time ahead counts as both, because it still runs although
 * its stop has been entered. If the service says neither, the stop time decides.
 */
export function hasStopState({ TingZhiQK, TingZhiSJ, YiZhuZTSM }: InpatientOrder, stopState: string) {
  const stopTime = orderTimeText(TingZhiSJ) ? parseServerDate(TingZhiSJ!) : undefined
  if (stopTime && stopTime > new Date() && !equals(YiZhuZTSM, '已撤销')) return true
  const isStateKnown = equals(TingZhiQK, '未停', '已停')
  return equals(stopState, isStateKnown ? TingZhiQK : stopTime ? '已停' : '未停')
}

/** A number that can't be misread: ".5" is easily taken for 5, and "5.0" for 50. "0.5-1.5" stays as it is. */
export function plainNumberText(value: ServiceValue): string {
  const text = asText(value).trim()
  const [, wholePart, decimals = ''] = /^0*(?=[\d.])([\d,]*)(?:\.(\d*))?$/.exec(text) ?? []
  if (wholePart === undefined) return text
  const significantDecimals = decimals.replace(/0+$/, '')
  return (wholePart || '0') + (significantDecimals && `.${significantDecimals}`)
}

/**
 * "MM-dd HH:mm", on request with the year. '' without a time, and for the dates that mark an order as not stopped.
 */
export function orderTimeText(time: InpatientOrder['TingZhiSJ'], withYear = false): string {
  const text = renderTimeLong(time)
  return parseInt(text) > 1900 && isRealTime(time) ? text.slice(withYear ? 0 : 5) : ''
}

/** The colours of an order's states, as a legend lists them. */
export const stateColours: Record<string, string> = {
  未确认: '#53ade9',
  已确认: '#0688de',
  已执行: '#7ed321',
  已停止: '#d0011b',
  已撤销: '#ccc'
}

export const stateColourOf = ({ YiZhuZTSM: state }: InpatientOrder) =>
  stateColours[equals(state, '未保存') ? '未确认' : asCode(state)] ?? '#eee'

const stateCellColours: Record<string, string> = {
  未保存: '#bfb730',
  未确认: '#bfb730',
  已确认: '#53d366',
  已执行: '#54bcc9',
  已停止: '#bbbbbb',
  已撤销: '#fea853'
}

/** The background of the state's name. */
export const stateCellColourOf = ({ YiZhuZTSM }: InpatientOrder) =>
  stateCellColours[asCode(YiZhuZTSM)] ?? '#eee'
