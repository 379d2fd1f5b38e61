import type { MdtDetail, MdtRow } from '../../../src/script/rows/patientLists'
import { serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, refuse } from '../../service'
import type { Institution } from '../../world/institution'
import { signature } from '../../world/lists/data/mdt'
import { mdtsOf, type Mdt } from '../../world/lists/mdt'

export default defineActions({
  'API_BingRenYW.svc': {
    GetMDTList: ({ LeiBie }, { institution }): MdtRow[] =>
      mdtsOf(institution)
        .filter(({ source }) => source === Number(LeiBie))
        .map(mdt => ({ JLXH: mdt.number, ...summary(mdt) })),

    GetMDTXQ({ JLXH }, { institution, user }): MdtDetail {
      const mdt = find(institution, JLXH)
      const { patient, opinion } = mdt
      const random = new Random(`address ${patient.empi}`)
      return {
        ...summary(mdt),
        ZhuZhi: `${random.pick(['槐荫路', '溪口街', '东门大道'])}${random.whole(1, 300)}号`,
        LianXiDH: patient.phone,
        JZKH: patient.recordNumber,
        ShenFenZH: patient.identity,
        BingShiZY: `因“${patient.complaint}”入院。诊断：${patient.problems.map(({ illness }) => illness).join('，')}。`,
        shenqingysxm: patient.doctor.name,
        HUIZHENYSXM: user.name,
        SHENQINGSJ: serverDate(mdt.requested),
        HUIZHENYJ: opinion?.text ?? null,
        JILUR: opinion?.by.name ?? null,
        QMNRToBase64: opinion ? signature : null,
        ZHENLIAOSJ: opinion ? serverDate(opinion.date) : null,
        huizhenzt: mdt.state
      }
    },

    UpdateMDTSP({ JLXH, HuiZhenZT, HuiZhenYJ, JuJueYY }, { institution, user, now }) {
      const mdt = find(institution, JLXH)
      if (mdt.source !== 1 || mdt.state === 4) refuse('该会诊不能审批')
      if (mdt.opinion && mdt.opinion.by !== user) refuse(`该会诊已由${mdt.opinion.by.name}审批`)
      mdt.state = Number(HuiZhenZT)
      const isAgreed = mdt.state === 1
      mdt.opinion = { text: isAgreed ? HuiZhenYJ || '同意会诊。' : `不同意：${JuJueYY}`, by: user, date: now }
      return isAgreed ? '已同意该会诊' : '已拒绝该会诊'
    }
  }
})

const find = (institution: Institution, JLXH: unknown) =>
  mdtsOf(institution).find(({ number }) => number === Number(JLXH)) ?? refuse('未找到该会诊')

const summary = ({ patient, purpose }: Mdt) => ({
  BRXM: patient.name,
  NianLing: patient.age,
  XingBie: patient.sex,
  HUIZHENMD: purpose
})
