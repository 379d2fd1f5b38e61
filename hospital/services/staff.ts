import type { ContactRecord, DepartmentRow } from '../../src/script/rows/staff'
import { defineActions } from '../service'
import { pictureAddressOf } from '../world/settings'
import type { Staff } from '../world/staff'

export const toContactRecord = (person: Staff, addressOf: (path: string) => string): ContactRecord => ({
  ID: person.id,
  YongHuID: person.userId,
  ZhiGongID: person.staffNumber,
  ZhiGongGH: person.staffNumber,
  XingMing: person.name,
  XingBie: person.sex,
  PinYinMa: person.pinyin,
  KeShiMC: person.department.name,
  DangNeiZW: person.post,
  GeRenDH: person.phone,
  GongZuoDH: person.deskPhone,
  ZhiGongTX: pictureAddressOf(person, addressOf)
})

export default defineActions({
  'API_BingRenYW.svc': {
    GetTongXunLu: (_, { institution, addressOf }) =>
      institution.staff.map(person => toContactRecord(person, addressOf)),

    /** Some pages send the campus as `YuanQuMC`. Without it, the departments of all campuses come. */
    GetYongHuKS: ({ YuanQuMC }, { user }): DepartmentRow[] =>
      user.visibleDepartments
        .filter(({ campusNumber }) => !YuanQuMC || campusNumber === Number(YuanQuMC))
        .map(({ id, name, campusNumber }) => ({ KeShiID: id, KeShiMC: name, YuanQuID: String(campusNumber) }))
  },

  'API_YiDongZJ.svc': {
    GetYiShengZJQX: (_, { user }) => [{ WangLuoJZQX: user.category === '医生' ? '1' : '0' }]
  }
})
