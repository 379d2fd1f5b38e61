import type { QueryType } from '@/kit/ward/queryTypes'
import { wardRules } from '@/kit/ward/rules'
import { startedDays } from '@/kit/ward/startedDays'
import { careLevelTagOf, operationTag, type RowTag, type TagColour } from '@/kit/ward/tags'
import { asCode, asNumber, asText, equals } from '@/script/serviceValue'
import type { WardPatient } from '@/script/rows/ward'

/** A patient and the texts of their row in the ward list. */
export interface WardEntry {
  patient: WardPatient
  /** Ward or doctor, shown beside the patient's name. */
  wardOrDoctor: string
  /** Days in hospital, including the first. */
  daysInHospital: number
  tags: RowTag[]
}

export function toWardEntry(patient: WardPatient, queryType?: QueryType, now = new Date()): WardEntry {
  const daysInHospital = daysInHospitalOf(patient, now)
  return {
    patient,
    wardOrDoctor: wardOrDoctorOf(patient, queryType),
    daysInHospital,
    tags: tagsOf(patient, daysInHospital)
  }
}

function wardOrDoctorOf({ ZhuZhiYS, BingQuMC }: WardPatient, queryType?: QueryType) {
  const { textBesideName } = wardRules()
  const doctorName = ZhuZhiYS ?? ''
  if (textBesideName === 'doctor') return doctorName
  if (textBesideName === 'ward and doctor') return `主管:${doctorName}`
  const isOfSeveralWards = ['2', '10'].includes(String(queryType))
  return (textBesideName === 'ward name' && isOfSeveralWards && BingQuMC) || ''
}

function daysInHospitalOf({ ZhuYuanTS, RuYuanRQ }: WardPatient, now: Date) {
  return asNumber(asText(ZhuYuanTS).replace('天', '')) ?? startedDays(RuYuanRQ, now)
}

const colourByRisk: Record<string, TagColour> = {
  低危: 'tagDivGreen',
  中危: 'tagDivOrange',
  高危: 'tagDivRed'
}
const readmissionTextByCode: Record<string, string> = { 1: '再入院', 15: '15' }
const tagCodeByCondition: Record<string, RowTag['tagCode']> = { 病危: 'bingwei', 病重: 'bingzhong' }

function tagsOf(patient: WardPatient, daysInHospital: number): RowTag[] {
  const { HuLiJB, VTE, CaoYao, zry, GanRan, BingLiSX, WeiZhongQK, ZhuanKeBZ, ShouShuQK } = patient
  const { showsFirstLevelInRed, showsClinicalDetails, marksTransfers } = wardRules()
  const careLevelTag = careLevelTagOf(HuLiJB)
  const riskColour = colourByRisk[asCode(VTE)]
  const readmissionText = readmissionTextByCode[asCode(zry)]
  const tags: (RowTag | false | undefined | '')[] = [
    careLevelTag &&
      (showsFirstLevelInRed && careLevelTag.text === '一级'
        ? { ...careLevelTag, colour: 'tagDivRed' }
        : careLevelTag),
    riskColour && { text: 'VTE', colour: riskColour, tagCode: 'vte' },
    !equals(CaoYao, '', 0) && { text: '草药', colour: 'tagDivGreen' },
    readmissionText && { text: readmissionText, colour: 'tagDivOrange' },
    showsClinicalDetails && equals(GanRan, '有') && { text: '有', colour: 'tagDivBlue2' },
    showsClinicalDetails && !equals(BingLiSX, '', 0) && { text: `天数${BingLiSX}`, colour: 'tagDivRed' },
    !equals(WeiZhongQK, '', 0) && {
      text: asText(WeiZhongQK),
      colour: 'tagDivRed2',
      tagCode: tagCodeByCondition[asCode(WeiZhongQK)]
    },
    (daysInHospital === 0 || daysInHospital === 1) && {
      text: '新入院',
      colour: 'tagDivPink',
      tagCode: 'newbr'
    },
    marksTransfers && equals(ZhuanKeBZ, 1) && { text: '新入科', colour: 'tagDivBlue' },
    operationTag(ShouShuQK)
  ]
  return tags.filter(tag => !!tag)
}
