import type { MdtDetail, MdtRow } from '../../../src/script/rows/patientLists'
import { serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, refuse } from '../../service'
import type { Institution } from '../../world/institution'
import { signatureImage } from '../../world/lists/data/mdt'
import { mdtConsultationsOf, type MdtConsultation } from '../../world/lists/mdt'

export default defineActions({
  'API_BingRenYW.svc': {
    GetMDTList: ({ LeiBie }, { institution }): MdtRow[] =>
      mdtConsultationsOf(institution)
        .filter(({ sourceSystem: source }) => source === Number(LeiBie))
        .map(mdt => ({ JLXH: mdt.consultationNumber, ...summaryFieldsOf(mdt) })),

    GetMDTXQ({ JLXH }, { institution, user }): MdtDetail {
      const mdt = findMdtConsultation(institution, JLXH)
      const { patient, opinion } = mdt
      const random = new Random(`address ${patient.empi}`)
      return {
        ...summaryFieldsOf(mdt),
        ZhuZhi: `${random.pick(['槐荫路', '溪口街', '东门大道'])}${random.integer(1, 300)}号`,
        LianXiDH: patient.phone,
        JZKH: patient.recordNumber,
        ShenFenZH: patient.identity,
        BingShiZY: `因“${patient.complaint}”入院。诊断：${patient.problems.map(({ illness }) => illness).join('，')}。`,
        shenqingysxm: patient.doctor.name,
        HUIZHENYSXM: user.name,
        SHENQINGSJ: serverDate(mdt.requestedAt),
        HUIZHENYJ: opinion?.text ?? null,
        JILUR: opinion?.author.name ?? null,
        QMNRToBase64: opinion ? signatureImage : null,
        ZHENLIAOSJ: opinion ? serverDate(opinion.date) : null,
        huizhenzt: mdt.stateCode
      }
    },

    UpdateMDTSP({ JLXH, HuiZhenZT, HuiZhenYJ, JuJueYY }, { institution, user, now }) {
      const mdt = findMdtConsultation(institution, JLXH)
      if (mdt.sourceSystem !== 1 || mdt.stateCode === 4) refuse('该会诊不能审批')
      if (mdt.opinion && mdt.opinion.author !== user) refuse(`该会诊已由${mdt.opinion.author.name}审批`)
      mdt.stateCode = Number(HuiZhenZT)
      const isAgreed = mdt.stateCode === 1
      mdt.opinion = {
        text: isAgreed ? HuiZhenYJ || '同意会诊。' : `不同意：${JuJueYY}`,
        author: user,
        date: now
      }
      return isAgreed ? '已同意该会诊' : '已拒绝该会诊'
    }
  }
})

const findMdtConsultation = (institution: Institution, JLXH: unknown) =>
  mdtConsultationsOf(institution).find(({ consultationNumber: number }) => number === Number(JLXH)) ??
  refuse('未找到该会诊')

const summaryFieldsOf = ({ patient, purpose }: MdtConsultation) => ({
  BRXM: patient.name,
  NianLing: patient.age,
  XingBie: patient.sex,
  HUIZHENMD: purpose
})
