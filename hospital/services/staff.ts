import type { ContactRecord, DepartmentRow } from '../../src/script/rows/staff'
import { defineActions } from '../service'
import { pictureOf } from '../world/settings'
import type { Staff } from '../world/staff'

export const contactRecord = (person: Staff, address: (path: string) => string): ContactRecord => ({
  ID: person.id,
  YongHuID: person.userId,
  ZhiGongID: person.number,
  ZhiGongGH: person.number,
  XingMing: person.name,
  XingBie: person.sex,
  PinYinMa: person.pinyin,
  KeShiMC: person.department.name,
  DangNeiZW: person.post,
  GeRenDH: person.phone,
  GongZuoDH: person.deskPhone,
  ZhiGongTX: pictureOf(person, address)
})

export default defineActions({
  'API_BingRenYW.svc': {
    GetTongXunLu: (_, { institution, address }) =>
      institution.staff.map(person => contactRecord(person, address)),

    /** Some pages send the campus as `YuanQuMC`. Without it, all departments come. */
    GetYongHuKS: ({ YuanQuMC }, { user }): DepartmentRow[] =>
      user.wards
        .filter(({ campus }) => !YuanQuMC || campus === Number(YuanQuMC))
        .map(({ id, name, campus }) => ({ KeShiID: id, KeShiMC: name, YuanQuID: String(campus) }))
  },

  'API_YiDongZJ.svc': {
    GetYiShengZJQX: (_, { user }) => [{ WangLuoJZQX: user.category === '医生' ? '1' : '0' }]
  }
})
