import type { PrescribedDrug, VisitFindings } from '../../../src/script/rows/visitViewer'
import { dayText } from '../../dates'
import { defineActions, type Context } from '../../service'
import { personVisitsOf as visitsOfPerson } from '../../world/alliance/ownPatients'
import type { IllnessName } from '../../world/illness'
import type { Patient } from '../../world/patient'
import { medications, medicationsOfIllness } from '../../world/record/data/drugs'
import { vitalSignAt } from '../../world/record/signs'
import { doctorVisitsOf, type RecordedVisit } from '../../world/visit/records'

interface VisitDetails {
  findings: VisitFindings
  drugs: PrescribedDrug[]
}

const detailsOfRecordedVisit = ({ time, record }: RecordedVisit): VisitDetails => {
  const { yiShengJZS: subjective, yiShengJZO: objective, yiShengJZP: plan } = record
  const [mainDiagnosis, ...otherDiagnoses] = (record.yiShengJZAList ?? []).map(({ ZhenDuanMC }) => ZhenDuanMC)
  return {
    findings: {
      ZhuZhenDuan: mainDiagnosis,
      CiZhenDuan: otherDiagnoses.join('，'),
      ZhenDuanRQ: dayText(time),
      BingRenQX: '回家',
      ZhuSu: subjective?.ZhuSu,
      XianBingShi: objective?.XianBingShi,
      JiWangShi: subjective?.JiWangShi,
      TiWen: subjective?.TiWen,
      ShouSuoYa: subjective?.ShouSuoYa,
      ShuZhangYa: subjective?.ShuZhangYa,
      YiJian: plan?.ChuLiYJ
    },
    drugs: (record.yiShengJZMList ?? []).flatMap(
      ({ ChuFangID, ChuFangLX, ChuFangLXMC, ChuFangLBMC, ZhongYaoTS: TieShu, YiShengJZMXList }) =>
        (YiShengJZMXList ?? []).map(line => ({
          ChuFangID,
          ZuHao: line.ChuFangZH,
          ChuFangLX: ChuFangLXMC,
          ChuFangLXID: ChuFangLX,
          ChuFangLB: ChuFangLBMC,
          YaoPinMC: line.YaoPinMC,
          GuiGe: line.YaoPinGG,
          ShuLiang: line.ShuLiang,
          BaoZhuangDW: line.BaoZhuangDW,
          JiLiang: line.YiCiJL,
          JiLiangDW: line.YiCiJLDW,
          GeiYaoFS: line.GeiYaoFSMC,
          ShiYongPC: line.PinCiMC,
          YongYaoTS: line.YongYaoTS,
          TieShu
        }))
    )
  }
}

/** A visit before the present stay. The latest one led to the admission, the earlier ones renewed prescriptions. */
function detailsOfVisitBeforeStay(
  patient: Patient,
  id: string,
  time: Date,
  illness: IllnessName
): VisitDetails {
  const [mainProblem, ...otherProblems] = patient.problems
  const ledToAdmission = illness === mainProblem.illness
  const usualDrugs = (medicationsOfIllness[illness] ?? []).map(name => medications[name])
  return {
    findings: {
      ZhuZhenDuan: illness,
      ZhenDuanRQ: dayText(time),
      BingRenQX: ledToAdmission ? '住院' : '回家',
      ZhuSu: ledToAdmission ? patient.complaint : `${illness}复诊配药`,
      JiWangShi: otherProblems.map(problem => problem.illness).join('、'),
      ...(ledToAdmission && {
        FaBingRQ: dayText(mainProblem.onset),
        TiWen: vitalSignAt(patient, 'temperature', patient.admittedAt),
        ShouSuoYa: vitalSignAt(patient, 'systolic', patient.admittedAt),
        ShuZhangYa: vitalSignAt(patient, 'diastolic', patient.admittedAt)
      }),
      ZhiLiaoCL: ledToAdmission ? `收住${patient.department.name}。` : '继续原方案。',
      YiJian: ledToAdmission ? '' : '按时用药，不适随诊。'
    },
    drugs: (ledToAdmission ? [] : usualDrugs).flatMap(({ drugs, route, frequency }, groupIndex) =>
      drugs.map(([YaoPinMC, JiLiang, JiLiangDW]) => ({
        ChuFangID: id,
        ZuHao: groupIndex + 1,
        ChuFangLX: '西药方',
        ChuFangLXID: '1',
        ChuFangLB: '普通处方',
        YaoPinMC,
        ShuLiang: 2,
        BaoZhuangDW: '盒',
        JiLiang,
        JiLiangDW,
        GeiYaoFS: route,
        ShiYongPC: frequency,
        YongYaoTS: 28
      }))
    )
  }
}

function findVisitDetails(id: string, { institution, user, now }: Context): VisitDetails | undefined {
  const recordedVisit = doctorVisitsOf(institution, user, now).find(visit => visit.id === id)
  if (recordedVisit) return detailsOfRecordedVisit(recordedVisit)
  const patient = institution.findPatient(id.slice(2, -1))
  const visit = patient && visitsOfPerson(institution, patient.identity).find(one => one.id === id)
  return visit && detailsOfVisitBeforeStay(patient, id, visit.time, visit.diagnosis as IllnessName)
}

export default defineActions({
  'API_MenZhenZZ.svc': {
    GetJiuZhenXQ({ JiuZhenID }, context) {
      const visitDetails = findVisitDetails(String(JiuZhenID), context)
      return visitDetails ? [visitDetails.findings] : []
    },

    GetJiuZhenCF: ({ JiuZhenID }, context) => findVisitDetails(String(JiuZhenID), context)?.drugs ?? []
  }
})
