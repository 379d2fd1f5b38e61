import type { DataUseApplication } from '../../src/script/rows/dataUse'
import { addDays, dayText } from '../dates'
import { oncePer } from '../oncePer'
import { Coded, defineActions, refuse } from '../service'
import type { Institution } from '../world/institution'

/** Doctors' applications to use patients' data outside the hospital. */
const applicationsOf = oncePer((institution: Institution): DataUseApplication[] => {
  const doctors = institution.staff.filter(
    ({ category, title }) => category === '医生' && title === '住院医师'
  )
  const reasons: [text: string, state: string, remark: string][] = [
    ['夜间在家查看急会诊患者的检验结果', '0', ''],
    ['外出参加多学科会诊，需查阅患者影像及病历摘要，会期三天', '0', ''],
    ['随访出院患者', '0', ''],
    ['值二线班，院外查看危重患者情况', '1', '限值班期间使用'],
    ['撰写病例报道', '2', '请按科研流程申请脱敏数据']
  ]
  return reasons.map(([ShenPiNR, ShenPiZT, ShenPiYJ], index) => ({
    ShuJuSPID: String(index + 1),
    ShenQingRGH: doctors[index * 3].number,
    ShenQingRXM: doctors[index * 3].name,
    ShenQingRQ: dayText(addDays(institution.began, -index)),
    ShenPiNR,
    ShenPiZT,
    ShenPiYJ,
    ShenPiRGH: '',
    ShenPiRXM: ''
  }))
})

/** For these actions, the app takes only a code above 0 as a success. */
const success = (content: unknown = null) => new Coded(1, content)

export default defineActions({
  'API_YongHuGL.svc': {
    GetShuJuSPZT({ ShenQingRGH }, { institution }) {
      const latest = applicationsOf(institution).findLast(one => one.ShenQingRGH === ShenQingRGH)
      return { ShenPiZT: latest ? latest.ShenPiZT : null }
    },

    ListShuJuSP: (_, { institution }) => success(applicationsOf(institution)),

    SaveShuJuSP({ ShenQingRQ, ShenPiNR }, { institution, user }) {
      const applications = applicationsOf(institution)
      applications.push({
        ShuJuSPID: String(applications.length + 1),
        ShenQingRGH: user.number,
        ShenQingRXM: user.name,
        ShenQingRQ,
        ShenPiNR,
        ShenPiZT: '0',
        ShenPiYJ: '',
        ShenPiRGH: '',
        ShenPiRXM: ''
      })
      return success()
    },

    UpdateShuJuSP({ ShuJuSPIDList, ...decision }, { institution, user }) {
      const decided = applicationsOf(institution).filter(one => ShuJuSPIDList.includes(one.ShuJuSPID))
      if (!decided.length) return refuse('申请不存在')
      const before = decided.find(one => one.ShenPiZT !== '0' && one.ShenPiRGH !== user.number)
      if (before) return refuse(`该申请已由${before.ShenPiRXM || '他人'}审批`)
      for (const application of decided) Object.assign(application, decision)
      return success()
    }
  }
})
