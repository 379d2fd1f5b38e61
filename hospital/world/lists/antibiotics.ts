import { addDays } from '../../dates'
import { Random } from '../../random'
import type { IllnessName } from '../illness'
import type { Patient } from '../patient'

/** What an infection is treated with, and what is sent to the laboratory. */
const treatmentByIllness: Partial<Record<IllnessName, [drug: string, culture: string]>> = {
  社区获得性肺炎: ['莫西沙星氯化钠注射液', '痰培养'],
  慢性阻塞性肺疾病急性加重: ['注射用头孢他啶', '痰培养'],
  慢性心力衰竭急性加重: ['注射用头孢曲松钠', '痰培养'],
  支气管肺炎: ['注射用阿莫西林克拉维酸钾', '痰培养'],
  重症肺炎: ['注射用哌拉西林他唑巴坦', '肺泡灌洗液培养'],
  脓毒性休克: ['注射用美罗培南', '血培养'],
  急性结石性胆囊炎: ['注射用头孢哌酮舒巴坦', '胆汁培养'],
  急性阑尾炎: ['注射用头孢美唑钠', '脓液培养'],
  输尿管结石: ['左氧氟沙星注射液', '尿培养']
}

export interface AntibioticCourse {
  drug: string
  givenAt: Date
  culture?: { name: string; sentAt: Date }
}

/** The antibiotic against an infection, or before an operation to prevent one. */
export function antibioticCourseOf({
  empi,
  problems,
  admittedAt,
  operation
}: Patient): AntibioticCourse | undefined {
  const random = new Random(`antibiotic ${empi}`)
  const [drug, cultureName] = treatmentByIllness[problems[0].illness] ?? []
  if (drug && cultureName) {
    const givenAt = addDays(admittedAt, random.between(0.05, 0.1))
    const sentAt = addDays(givenAt, random.between(-0.04, 0.02))
    return { drug, givenAt, culture: random.chance(0.85) ? { name: cultureName, sentAt } : undefined }
  }
  if (operation && /起搏器|置换|内固定|根治|开颅|剖宫产/.test(operation.name))
    return { drug: '注射用头孢唑林钠', givenAt: addDays(operation.date, -0.02) }
}
