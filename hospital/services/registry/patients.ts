import type { AlliancePatientRecord, KnownPerson, RegistryStay } from '../../../src/script/rows/registry'
import { timeText } from '../../dates'
import { pinyinInitials } from '../../pinyin'
import { defineActions, refuse, type Context } from '../../service'
import { institutionIdFor } from '../../world/alliance/communities'
import { staysOfPerson } from '../../world/alliance/ownPatients'
import { sortByPinyin, toPersonRow } from '../../world/alliance/patientRows'
import {
  addToRegistry,
  personOf,
  registryOf,
  findRegisteredPatient,
  type Person,
  type RegisteredPatient
} from '../../world/alliance/patients'
import { illnesses } from '../../world/data/illnesses'

const registeredPatientsOf = ({ hospital, user }: Context, SheQuID?: string) =>
  registryOf(hospital.world, institutionIdFor(user, SheQuID)).filter(patient => !patient.isRemoved)

function findActivePatient({ hospital }: Context, id: string) {
  const patient = findRegisteredPatient(hospital.world, id)
  return patient && !patient.isRemoved ? patient : refuse('未找到该患者')
}

const toPatientRecord = (patient: RegisteredPatient): AlliancePatientRecord => ({
  ...toPersonRow(patient),
  LianXiRDH: patient.contactPhone || null,
  GuanZhu: patient.isFollowed ? '1' : '0'
})

function toKnownPerson(person: Person, ShiFouCF: string): KnownPerson {
  const { XingMing, XingBie, NianLing, ShouJiHao, JiuZhenKH, JiaTingDZ, LianXiRen, GuanXi } = toPersonRow({
    ...person,
    id: ''
  })
  const contactFields = { LianXiRen, GuanXi, LianXiRDH: person.contactPhone || null }
  return {
    ShiFouCF,
    BingRenXM: XingMing,
    XingBie,
    NianLing,
    ShouJiHao,
    JiuZhenKH,
    JiaTingDZ,
    ...contactFields
  }
}

export default defineActions({
  'API_YiLianTGY.svc': {
    GetBingRenLB: ({ SheQuID }, context) =>
      sortByPinyin(registeredPatientsOf(context, SheQuID).map(toPatientRecord)),

    GetBingRenXQ({ HuanZheID }, { hospital }) {
      const patient = findRegisteredPatient(hospital.world, HuanZheID)
      return patient ? [toPatientRecord(patient)] : []
    },

    GetBingRenXQBYSFZH({ ShenFenZH, JiGouDM }, context) {
      const hasIdentity = ({ identity }: { identity: string }) => identity === ShenFenZH
      const registeredPatient = registeredPatientsOf(context).find(hasIdentity)
      if (registeredPatient) return [toKnownPerson(registeredPatient, '1')]
      const inpatient = context.hospital.world.institution(JiGouDM).inpatients.find(hasIdentity)
      return inpatient ? [toKnownPerson(personOf(inpatient), '0')] : []
    },

    SaveOrUpdateBingRenXX(params, context) {
      const person: Person = {
        name: params.XingMing || refuse('姓名不能为空'),
        sex: params.XingBie,
        age: params.NianLing,
        identity: params.ShenFenZH || refuse('身份证号不能为空'),
        phone: params.ShouJiHao,
        cardNumber: params.JiuZhenKH,
        address: params.JiaTingDZ,
        contactName: params.LianXiRen,
        relation: params.GuanXi,
        contactPhone: params.LianXiRDH,
        tagIds: params.BiaoQian.split('||').filter(Boolean)
      }
      const patient = params.HuanZheID ? findActivePatient(context, params.HuanZheID) : undefined
      const institutionId = patient?.institutionId ?? institutionIdFor(context.user, params.SheQuID)
      const registry = registryOf(context.hospital.world, institutionId)
      if (registry.some(other => other !== patient && !other.isRemoved && other.identity === person.identity))
        refuse('该身份证号已登记，请勿重复添加')
      if (patient) Object.assign(patient, person)
      else addToRegistry(registry, institutionId, person)
    },

    CancelBingRenXX({ HuanZheID }, context) {
      findActivePatient(context, HuanZheID).isRemoved = true
    }
  },

  'API_GongYongYW.svc': {
    BingRenGZCZ({ BingRenUID, GuanZhu }, context) {
      findActivePatient(context, BingRenUID).isFollowed = Number(GuanZhu) === 1
    },

    GetYLTZhenDuanKu: () =>
      Object.keys(illnesses).map(ZhenDuanMC => ({ ZhenDuanMC, PinYinMa: pinyinInitials(ZhenDuanMC) }))
  },

  'API_RuYuanSQ.svc': {
    /** Stays at the user's own hospital, because the app can open no others. */
    GetZhuYuanList: ({ ShenFenZH }, { institution }): RegistryStay[] =>
      staysOfPerson(institution, ShenFenZH).map(({ id, admittedAt, department, bed }) => ({
        ZhuYuanID: id,
        ZhuYuanSJ: timeText(admittedAt),
        ZhuYuanKS: department.name,
        ZhuYuanYY: institution.name,
        BingQuMC: department.ward.name,
        ChuangHao: bed
      }))
  }
})
