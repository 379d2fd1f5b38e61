import type { DirectoryCampus, DirectoryDepartment } from '../../src/script/rows/staff'
import { defineActions } from '../service'
import type { Institution } from '../world/institution'
import { toContactRecord } from './staff'

const campusCodeOf = ({ id }: Institution, campusNumber: number) => `${id}0${campusNumber}`

/** The staff of a department, or with `XiaoXiBZ` only those who can use the chat. */
const membersOf = ({ staff }: Institution, KeShiID: string, XiaoXiBZ: unknown) =>
  staff.filter(({ department, userId }) => department.id === KeShiID && (userId || !XiaoXiBZ))

export default defineActions({
  'API_BingRenYW.svc': {
    GetTongXunLYQ: (_, { institution }): DirectoryCampus[] =>
      institution.campuses.map((YiYuanMC, index) => ({
        JiGouDM: campusCodeOf(institution, index + 1),
        YiYuanMC
      })),

    GetTongXunLKS: ({ JiGouDM, XiaoXiBZ }, { institution }): DirectoryDepartment[] =>
      institution.departments
        .filter(({ campusNumber }) => !JiGouDM || JiGouDM === campusCodeOf(institution, campusNumber))
        .map(department => ({
          KeShiID: department.id,
          KeShiMC: department.name,
          RenShu: membersOf(institution, department.id, XiaoXiBZ).length
        })),

    GetTongXunLKSRY: ({ KeShiID, XiaoXiBZ }, { institution, addressOf }) =>
      membersOf(institution, KeShiID, XiaoXiBZ).map(person => ({
        ...toContactRecord(person, addressOf),
        HospitalID: institution.id
      }))
  }
})
