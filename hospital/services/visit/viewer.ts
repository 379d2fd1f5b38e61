import type { PrescribedDrug, VisitFindings } from '../../../src/script/rows/visitViewer'
import { dayText } from '../../dates'
import { defineActions, type Context } from '../../service'
import { visitsOf as visitsOfPerson } from '../../world/alliance/ownPatients'
import type { IllnessName } from '../../world/illness'
import type { Inpatient } from '../../world/inpatient'
import { medications, medicationsOfIllness } from '../../world/record/data/drugs'
import { signAt } from '../../world/record/signs'
import { visitsOf, type Visit } from '../../world/visit/records'

interface VisitContent {
  findings: VisitFindings
  drugs: PrescribedDrug[]
}

const contentOfRecord = ({ time, record }: Visit): VisitContent => {
  const { yiShengJZS: subjective, yiShengJZO: objective, yiShengJZP: plan } = record
  const [main, ...others] = (record.yiShengJZAList ?? []).map(({ ZhenDuanMC }) => ZhenDuanMC)
  return {
    findings: {
      ZhuZhenDuan: main,
      CiZhenDuan: others.join('，'),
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
function contentOfInpatient(patient: Inpatient, id: string, time: Date, illness: IllnessName): VisitContent {
  const [first, ...others] = patient.problems
  const isAdmitted = illness === first.illness
  const usualDrugs = (medicationsOfIllness[illness] ?? []).map(name => medications[name])
  return {
    findings: {
      ZhuZhenDuan: illness,
      ZhenDuanRQ: dayText(time),
      BingRenQX: isAdmitted ? '住院' : '回家',
      ZhuSu: isAdmitted ? patient.complaint : `${illness}复诊配药`,
      JiWangShi: others.map(problem => problem.illness).join('、'),
      ...(isAdmitted && {
        FaBingRQ: dayText(first.since),
        TiWen: signAt(patient, 'temperature', patient.admitted),
        ShouSuoYa: signAt(patient, 'systolic', patient.admitted),
        ShuZhangYa: signAt(patient, 'diastolic', patient.admitted)
      }),
      ZhiLiaoCL: isAdmitted ? `收住${patient.department.name}。` : '继续原方案。',
      YiJian: isAdmitted ? '' : '按时用药，不适随诊。'
    },
    drugs: (isAdmitted ? [] : usualDrugs).flatMap(({ drugs, route, frequency }, group) =>
      drugs.map(([YaoPinMC, JiLiang, JiLiangDW]) => ({
        ChuFangID: id,
        ZuHao: group + 1,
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

function visitContent(id: string, { institution, user, now }: Context): VisitContent | undefined {
  const recorded = visitsOf(institution, user, now).find(visit => visit.id === id)
  if (recorded) return contentOfRecord(recorded)
  const patient = institution.inpatient(id.slice(2, -1))
  const visit = patient && visitsOfPerson(institution, patient.identity).find(one => one.id === id)
  return visit && contentOfInpatient(patient, id, visit.time, visit.diagnosis as IllnessName)
}

export default defineActions({
  'API_MenZhenZZ.svc': {
    GetJiuZhenXQ({ JiuZhenID }, context) {
      const content = visitContent(String(JiuZhenID), context)
      return content ? [content.findings] : []
    },

    GetJiuZhenCF: ({ JiuZhenID }, context) => visitContent(String(JiuZhenID), context)?.drugs ?? []
  }
})
