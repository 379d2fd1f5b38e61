import type { QueryType } from '@/kit/ward/queryTypes'
import { wardRules } from '@/kit/ward/rules'
import { stayDays } from '@/kit/ward/stay'
import { careTag, operationTag, type RowTag, type TagColour } from '@/kit/ward/tags'
import { asNumber, asText, is } from '@/script/loose'
import type { WardPatient } from '@/script/rows/ward'

/** A patient and the texts of their row in the ward list. */
export interface WardEntry {
  patient: WardPatient
  /** Ward or doctor, shown next to the bed. */
  beside: string
  /** Days in hospital, including the first. */
  days: number
  tags: RowTag[]
}

export function wardEntry(patient: WardPatient, type?: QueryType, now = new Date()): WardEntry {
  const days = daysOf(patient, now)
  return { patient, beside: besideBed(patient, type), days, tags: tagsOf(patient, days) }
}

function besideBed({ ZhuZhiYS, BingQuMC }: WardPatient, type?: QueryType) {
  const { beside } = wardRules()
  const doctor = ZhuZhiYS ?? ''
  if (beside === 'doctor') return doctor
  if (beside === 'ward and doctor') return `主管:${doctor}`
  const isOfSeveralWards = ['2', '10'].includes(String(type))
  return (beside === 'ward name' && isOfSeveralWards && BingQuMC) || ''
}

function daysOf({ ZhuYuanTS, RuYuanRQ }: WardPatient, now: Date) {
  return asNumber(asText(ZhuYuanTS).replace('天', '')) ?? stayDays(RuYuanRQ, now)
}

const risks: Record<string, TagColour> = { 低危: 'tagDivGreen', 中危: 'tagDivOrange', 高危: 'tagDivRed' }
const readmissions: Record<string, string> = { 1: '再入院', 15: '15' }
const conditions: Record<string, RowTag['mark']> = { 病危: 'bingwei', 病重: 'bingzhong' }

function tagsOf(patient: WardPatient, days: number): RowTag[] {
  const { HuLiJB, VTE, CaoYao, zry, GanRan, BingLiSX, WeiZhongQK, ZhuanKeBZ, ShouShuQK } = patient
  const { hasRedFirstLevel, isDetailed, marksTransfers } = wardRules()
  const care = careTag(HuLiJB)
  const risk = risks[VTE ?? '']
  const readmission = readmissions[zry ?? '']
  const tags: (RowTag | false | undefined | '')[] = [
    care && (hasRedFirstLevel && care.text === '一级' ? { ...care, colour: 'tagDivRed' } : care),
    risk && { text: 'VTE', colour: risk, mark: 'vte' },
    !!CaoYao && { text: '草药', colour: 'tagDivGreen' },
    readmission && { text: readmission, colour: 'tagDivOrange' },
    isDetailed && GanRan === '有' && { text: '有', colour: 'tagDivBlue2' },
    isDetailed && !is(BingLiSX, '', 0) && { text: `天数${BingLiSX}`, colour: 'tagDivRed' },
    WeiZhongQK && { text: WeiZhongQK, colour: 'tagDivRed2', mark: conditions[WeiZhongQK] },
    (days === 0 || days === 1) && { text: '新入院', colour: 'tagDivPink', mark: 'newbr' },
    marksTransfers && is(ZhuanKeBZ, 1) && { text: '新入科', colour: 'tagDivBlue' },
    operationTag(ShouShuQK)
  ]
  return tags.filter(tag => !!tag)
}
