import type { DirectoryCampus, DirectoryDepartment } from '../../src/script/rows/staff'
import { defineActions } from '../service'
import type { Institution } from '../world/institution'
import { contactRecord } from './staff'

const campusCode = ({ id }: Institution, campus: number) => `${id}0${campus}`

/** The staff of a department, or with `XiaoXiBZ` only those who can use the chat. */
const membersOf = ({ staff }: Institution, KeShiID: string, XiaoXiBZ: unknown) =>
  staff.filter(({ department, userId }) => department.id === KeShiID && (userId || !XiaoXiBZ))

export default defineActions({
  'API_BingRenYW.svc': {
    GetTongXunLYQ: (_, { institution }): DirectoryCampus[] =>
      institution.campuses.map((YiYuanMC, index) => ({
        JiGouDM: campusCode(institution, index + 1),
        YiYuanMC
      })),

    GetTongXunLKS: ({ JiGouDM, XiaoXiBZ }, { institution }): DirectoryDepartment[] =>
      institution.departments
        .filter(({ campus }) => !JiGouDM || JiGouDM === campusCode(institution, campus))
        .map(department => ({
          KeShiID: department.id,
          KeShiMC: department.name,
          RenShu: membersOf(institution, department.id, XiaoXiBZ).length
        })),

    GetTongXunLKSRY: ({ KeShiID, XiaoXiBZ }, { institution, address }) =>
      membersOf(institution, KeShiID, XiaoXiBZ).map(person => ({
        ...contactRecord(person, address),
        HospitalID: institution.id
      }))
  }
})
