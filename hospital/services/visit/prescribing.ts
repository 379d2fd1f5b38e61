import type {
  UsageCodeRow,
  CommonUsageRow,
  PrescriptionCheckVerdict,
  PrescriptionItem
} from '../../../src/script/rows/visit'
import { memoize } from '../../memoize'
import { defineActions, refuse } from '../../service'
import { outpatientsOf, type Outpatient } from '../../world/clinic/outpatients'
import type { Institution } from '../../world/institution'
import { findDrug, drugs, packageCountFor, toRouteRows, type Drug } from '../../world/visit/catalogues'
import { frequencies, incompatibleHerbs, routes } from '../../world/visit/data/drugs'
import { createPrescription, nextSerialNumber } from '../../world/visit/records'

const prescriptionTypes = { 1: '西药方', 2: '成药方', 4: '草药方' }
const prescriptionCategories = { 1: '普通处方', 2: '急诊处方', 3: '儿科处方', 4: '第二类精神药品处方' }

/** Applications for restricted antibiotics by id: true until they are withdrawn. */
const antibioticApplicationsOf = memoize((_: Institution) => new Map<string, boolean>())

type PrescriptionWarning = [applies: unknown, code: number, type: 'refuse' | 'ask', message: string]

function possibleWarningsFor(
  { row, mark, kind }: Drug,
  otherDrugs: Drug[],
  patient: Outpatient
): PrescriptionWarning[] {
  const name = String(row.YaoPinMC)
  const incompatibleDrug = otherDrugs.find(other =>
    incompatibleHerbs.some(pair => pair.includes(name) && pair.includes(String(other.row.YaoPinMC)))
  )
  const isAllergicToPenicillin = String(patient.outpatientCase.selfReport.GuoMinShi).includes('青霉素')
  return [
    [mark === 'soldOut', 1, 'refuse', `${name}库存不足`],
    [otherDrugs.some(other => other.row === row), 2, 'refuse', `本处方已有${name}`],
    [kind !== '中' && otherDrugs.length >= 5, 6, 'refuse', '每张处方不得超过5种药品'],
    [mark === 'penicillin' && isAllergicToPenicillin, 7, 'refuse', `患者青霉素过敏，禁用${name}`],
    [mark === 'penicillin', 4, 'ask', `${name}使用前须确认青霉素皮试阴性，是否继续？`],
    [
      mark === 'nsaid' && otherDrugs.some(other => other.mark === mark),
      8,
      'ask',
      '合用两种非甾体抗炎药会增加出血风险，是否继续？'
    ],
    [incompatibleDrug, 9, 'ask', `${name}与${incompatibleDrug?.row.YaoPinMC}属十八反配伍禁忌，是否继续？`],
    [
      mark === 'antibiotic' || mark === 'restricted',
      3,
      'ask',
      `${name}为抗菌药物，请确认有细菌感染指征，是否继续？`
    ],
    [mark === 'restricted', 5, 'ask', `${name}为限制使用级抗菌药物，是否提交使用申请？`]
  ]
}

export default defineActions({
  'API_YiDongZJ.svc': {
    GetChuFangLX: () =>
      Object.entries(prescriptionTypes).map(([ChuFangLXID, ChuFangLXMC]) => ({ ChuFangLXID, ChuFangLXMC })),
    GetChuFangLB: () =>
      Object.entries(prescriptionCategories).map(([ChuFangLBID, ChuFangLBMC]) => ({
        ChuFangLBID,
        ChuFangLBMC
      })),

    SaveYiShengJZM: ({ JieZhenUID, ChuFangLX, ChuFangLXMC }, { institution, user }) => ({
      ...createPrescription(nextSerialNumber(institution), JieZhenUID, user),
      ChuFangLX,
      ChuFangLXMC
    }),

    /** `ChuFangLB` "4" stands for controlled drugs. */
    GetYaoPin: ({ PinYinMa, YaoPinLX, ChuFangLB }) =>
      drugs
        .filter(({ kind, mark }) => kind === YaoPinLX && (mark === 'controlled') === (ChuFangLB === '4'))
        .map(({ row }) => row)
        .filter(row => String(row.PinYinMa).includes(PinYinMa)),

    /** How a drug is usually taken, and if that is for more than a week, the same for one week. */
    GetYaoPinCYFS({ YaoPinID }): CommonUsageRow[] {
      const { DanCiJL, JiLiangDW, GeiYaoFSID, GeiYaoFS, PinCiID, PinCi, PinLvCS, ShiYongTS } =
        findDrug(YaoPinID)?.row ?? {}
      if (!GeiYaoFS) return []
      const usualUsage = {
        DanCiJL,
        JiLiangDW,
        GeiYaoFSID,
        GeiYaoFS,
        PinCiID,
        PinCi,
        CiShu: PinLvCS,
        ShiYongTS
      }
      return Number(ShiYongTS) > 7 ? [usualUsage, { ...usualUsage, ShiYongTS: 7 }] : [usualUsage]
    },

    GetGeiYaoFS({ PinYinMa, CaoYaoTSFF, ChuFangLX }) {
      const routeNames =
        CaoYaoTSFF === '1' ? routes.decoction : Number(ChuFangLX) === 4 ? routes.herb : routes.drug
      return toRouteRows(routeNames).filter(row => String(row.PinYinMa).includes(PinYinMa.toUpperCase()))
    },

    GetPinCi: ({ PinCiDM }): UsageCodeRow[] =>
      Object.entries(frequencies)
        .filter(([code]) => code.includes(PinCiDM.toLowerCase()))
        .map(([YingWenMC, [ZhongWenMC, CiShu]]) => ({ YingWenMC, ZhongWenMC, CiShu })),

    GetYaoPinFYSL({ YaoPinID, ShuLiang: dose, KaiFangDW, PinLv, TianShu }) {
      const { row } = findDrug(YaoPinID) ?? refuse('药品不存在')
      const ShuLiang = packageCountFor(row, Number(dose), KaiFangDW, PinLv, Number(TianShu))
      return ShuLiang ? [{ ShuLiang }] : []
    },

    /** The first finding that the doctor has not confirmed, or code 100 if there is none. */
    GetChuFangLR(request, { institution }): PrescriptionCheckVerdict[] {
      const drug = findDrug(request.DangQianCFMX.YaoPinID) ?? refuse('药品不存在')
      const patient =
        outpatientsOf(institution).find(({ id }) => id === request.BingRenID) ?? refuse('未找到病人档案')
      const otherDrugs = request.OldChuFangMXList.flatMap(
        (line: PrescriptionItem) => findDrug(line.YaoPinID) ?? []
      )
      const [, code, warningType, Message] =
        possibleWarningsFor(drug, otherDrugs, patient).find(
          ([applies, code, type]) => applies && (type === 'refuse' || request[`MsgCode${code}`] !== 1)
        ) ?? []
      if (code)
        return [{ Code: String(code), Type: warningType === 'ask' ? '1' : '0', Message, ShenQingID: '' }]
      const ShenQingID = drug.mark === 'restricted' ? nextSerialNumber(institution) : ''
      if (ShenQingID) antibioticApplicationsOf(institution).set(ShenQingID, true)
      return [{ Code: '100', Type: '', Message: '', ShenQingID }]
    },

    DeleteKangJunYWSQ({ ShenQingID }, { institution }) {
      if (!antibioticApplicationsOf(institution).has(ShenQingID)) return refuse('未找到抗菌药物申请')
      antibioticApplicationsOf(institution).set(ShenQingID, false)
    }
  }
})
