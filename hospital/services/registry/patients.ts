import type { AlliancePatientRecord, KnownPerson, RegistryStay } from '../../../src/script/rows/registry'
import { timeText } from '../../dates'
import { pinyinInitials } from '../../pinyin'
import { defineActions, refuse, type Context } from '../../service'
import { clinicIdFor } from '../../world/alliance/communities'
import { staysOfPerson } from '../../world/alliance/ownPatients'
import { byLetter, personRow } from '../../world/alliance/patientRows'
import {
  addToRegistry,
  personOf,
  registryOf,
  registryPatient,
  type Person,
  type RegistryPatient
} from '../../world/alliance/patients'
import { illnesses } from '../../world/data/illnesses'

const listed = ({ hospital, user }: Context, SheQuID?: string) =>
  registryOf(hospital.world, clinicIdFor(user, SheQuID)).filter(patient => !patient.isRemoved)

function activePatient({ hospital }: Context, id: string) {
  const patient = registryPatient(hospital.world, id)
  return patient && !patient.isRemoved ? patient : refuse('未找到该患者')
}

const record = (patient: RegistryPatient): AlliancePatientRecord => ({
  ...personRow(patient),
  LianXiRDH: patient.contactPhone || null,
  GuanZhu: patient.isFollowed ? '1' : '0'
})

function knownPerson(person: Person, ShiFouCF: string): KnownPerson {
  const { XingMing, XingBie, NianLing, ShouJiHao, JiuZhenKH, JiaTingDZ, LianXiRen, GuanXi } = personRow({
    ...person,
    id: ''
  })
  const contact = { LianXiRen, GuanXi, LianXiRDH: person.contactPhone || null }
  return { ShiFouCF, BingRenXM: XingMing, XingBie, NianLing, ShouJiHao, JiuZhenKH, JiaTingDZ, ...contact }
}

export default defineActions({
  'API_YiLianTGY.svc': {
    GetBingRenLB: ({ SheQuID }, context) => byLetter(listed(context, SheQuID).map(record)),

    GetBingRenXQ({ HuanZheID }, { hospital }) {
      const patient = registryPatient(hospital.world, HuanZheID)
      return patient ? [record(patient)] : []
    },

    GetBingRenXQBYSFZH({ ShenFenZH, JiGouDM }, context) {
      const isSought = ({ identity }: { identity: string }) => identity === ShenFenZH
      const registered = listed(context).find(isSought)
      if (registered) return [knownPerson(registered, '1')]
      const inpatient = context.hospital.world.institution(JiGouDM).inpatients.find(isSought)
      return inpatient ? [knownPerson(personOf(inpatient), '0')] : []
    },

    SaveOrUpdateBingRenXX(params, context) {
      const person: Person = {
        name: params.XingMing || refuse('姓名不能为空'),
        sex: params.XingBie,
        age: params.NianLing,
        identity: params.ShenFenZH || refuse('身份证号不能为空'),
        phone: params.ShouJiHao,
        card: params.JiuZhenKH,
        address: params.JiaTingDZ,
        contact: params.LianXiRen,
        relation: params.GuanXi,
        contactPhone: params.LianXiRDH,
        tags: params.BiaoQian.split('||').filter(Boolean)
      }
      const patient = params.HuanZheID ? activePatient(context, params.HuanZheID) : undefined
      const clinic = patient?.clinic ?? clinicIdFor(context.user, params.SheQuID)
      const registry = registryOf(context.hospital.world, clinic)
      if (registry.some(other => other !== patient && !other.isRemoved && other.identity === person.identity))
        refuse('该身份证号已登记，请勿重复添加')
      if (patient) Object.assign(patient, person)
      else addToRegistry(registry, clinic, person)
    },

    CancelBingRenXX({ HuanZheID }, context) {
      activePatient(context, HuanZheID).isRemoved = true
    }
  },

  'API_GongYongYW.svc': {
    BingRenGZCZ({ BingRenUID, GuanZhu }, context) {
      activePatient(context, BingRenUID).isFollowed = Number(GuanZhu) === 1
    },

    GetYLTZhenDuanKu: () =>
      Object.keys(illnesses).map(ZhenDuanMC => ({ ZhenDuanMC, PinYinMa: pinyinInitials(ZhenDuanMC) }))
  },

  'API_RuYuanSQ.svc': {
    /** Stays at the user's own hospital, because the app can open no others. */
    GetZhuYuanList: ({ ShenFenZH }, { institution }): RegistryStay[] =>
      staysOfPerson(institution, ShenFenZH).map(({ id, admitted, department, bed }) => ({
        ZhuYuanID: id,
        ZhuYuanSJ: timeText(admitted),
        ZhuYuanKS: department.name,
        ZhuYuanYY: institution.name,
        BingQuMC: department.ward.name,
        ChuangHao: bed
      }))
  }
})
