import type { DataUseApplication } from '../../src/script/rows/dataUse'
import { addDays, dayText } from '../dates'
import { memoize } from '../memoize'
import { ContentWithCode, defineActions, refuse } from '../service'
import type { Institution } from '../world/institution'

/** Applications to use patients' data outside the hospital. */
const applicationsOf = memoize((institution: Institution): DataUseApplication[] => {
  const doctors = institution.staff.filter(
    ({ category, title }) => category === '医生' && title === '住院医师'
  )
  const sampleApplications: [text: string, state: string, remark: string][] = [
    ['夜间在家查看急会诊患者的检验结果', '0', ''],
    ['外出参加多学科会诊，需查阅患者影像及病历摘要，会期三天', '0', ''],
    ['随访出院患者', '0', ''],
    ['值二线班，院外查看危重患者情况', '1', '限值班期间使用'],
    ['撰写病例报道', '2', '请按科研流程申请脱敏数据']
  ]
  return sampleApplications.map(([ShenPiNR, ShenPiZT, ShenPiYJ], index) => ({
    ShuJuSPID: String(index + 1),
    ShenQingRGH: doctors[index * 3].staffNumber,
    ShenQingRXM: doctors[index * 3].name,
    ShenQingRQ: dayText(addDays(institution.worldStart, -index)),
    ShenPiNR,
    ShenPiZT,
    ShenPiYJ,
    ShenPiRGH: '',
    ShenPiRXM: ''
  }))
})

/** For these actions, the app takes only a code above 0 as a success. */
const createSuccess = (content: unknown = null) => new ContentWithCode(1, content)

export default defineActions({
  'API_YongHuGL.svc': {
    GetShuJuSPZT({ ShenQingRGH }, { institution }) {
      const latestApplication = applicationsOf(institution).findLast(one => one.ShenQingRGH === ShenQingRGH)
      return { ShenPiZT: latestApplication ? latestApplication.ShenPiZT : null }
    },

    ListShuJuSP: (_, { institution }) => createSuccess(applicationsOf(institution)),

    SaveShuJuSP({ ShenQingRQ, ShenPiNR }, { institution, user }) {
      const applications = applicationsOf(institution)
      applications.push({
        ShuJuSPID: String(applications.length + 1),
        ShenQingRGH: user.staffNumber,
        ShenQingRXM: user.name,
        ShenQingRQ,
        ShenPiNR,
        ShenPiZT: '0',
        ShenPiYJ: '',
        ShenPiRGH: '',
        ShenPiRXM: ''
      })
      return createSuccess()
    },

    UpdateShuJuSP({ ShuJuSPIDList, ...decision }, { institution, user }) {
      const chosenApplications = applicationsOf(institution).filter(one =>
        ShuJuSPIDList.includes(one.ShuJuSPID)
      )
      if (!chosenApplications.length) return refuse('申请不存在')
      const applicationDecidedByColleague = chosenApplications.find(
        one => one.ShenPiZT !== '0' && one.ShenPiRGH !== user.staffNumber
      )
      if (applicationDecidedByColleague)
        return refuse(`该申请已由${applicationDecidedByColleague.ShenPiRXM || '他人'}审批`)
      for (const application of chosenApplications) Object.assign(application, decision)
      return createSuccess()
    }
  }
})
