import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { SelfReport } from '@/script/rows/clinic'
import type { SubjectiveSection } from '@/script/rows/visit'
import { withUnit } from './prescription'

const withUnitUnlessZero = (value: ServiceValue, unit: string) =>
  value && asNumber(value) !== 0 ? value + unit : ''

/** The blood pressure as "120/80", with a dash for a missing value. */
export function checkXueYa({ ShouSuoYa, ShuZhangYa }: SelfReport): string {
  const pressures = [ShouSuoYa, ShuZhangYa].map(pressure => parseInt(asText(pressure)) || '')
  return pressures.some(Boolean) ? pressures.map(pressure => pressure || '-').join('/') : ''
}

/** "2男1女" */
export function childrenText(sonCount: ServiceValue, daughterCount: ServiceValue): string {
  if (equals(sonCount, '', 0) && equals(sonCount, daughterCount)) return '无'
  const countText = (count: ServiceValue, word: string) => (equals(count, '', 0) ? '' : `${count}${word}`)
  return countText(sonCount, '男') + countText(daughterCount, '女')
}

/** Pregnant, planning to be, or breastfeeding. Many drugs are unsafe then. */
export const mentionsPregnancyOrNursing = ({ HunYuShi }: SelfReport) =>
  /(^|[^未])(怀孕|备孕|妊娠|哺乳)/.test(asText(HunYuShi))

/** Marriage and children, with their numbers: "已生育(2男1女)". */
export function setHunYuS({ HunYuShi, NanHai, NvHai }: SelfReport): string {
  if (equals('', NanHai, NvHai)) return asText(HunYuShi)
  return asText(HunYuShi).replace('已生育', word => `${word}(${childrenText(NanHai, NvHai)})`)
}

/** What the patient has measured. A 0 means that something was not measured. */
export const measurementsOf = (selfReport: SelfReport) => [
  ['体重:', withUnitUnlessZero(selfReport.TiZhong, '公斤')],
  ['呼吸:', withUnitUnlessZero(selfReport.HuXi, '次/分')],
  ['血压:', checkXueYa(selfReport)],
  ['体温:', withUnitUnlessZero(selfReport.TiWen, '℃')],
  ['心率:', withUnitUnlessZero(selfReport.XinLv, '次/分')],
  ['指脉氧饱和度:', withUnitUnlessZero(selfReport.ZhiMaiYang, '%')]
]

/** The signs in a visit's record, where a 0 was typed. */
export function recordedSignsOf(record: SubjectiveSection) {
  const bloodPressureText = [record.ShouSuoYa, record.ShuZhangYa].join('/')
  return [
    ['体重:', withUnit(record.TiZhong, '公斤')],
    ['呼吸:', withUnit(record.HuXi, '次/分')],
    ['血压:', bloodPressureText === '/' ? '' : bloodPressureText],
    ['体温:', withUnit(record.TiWen, '℃')],
    ['心率:', withUnit(record.XinLv, '次/分')],
    ['指脉氧饱和度:', withUnit(record.ZhiMaiYang, '%')]
  ]
}
