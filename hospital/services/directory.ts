import type { DirectoryCampus, DirectoryDepartment } from '../../src/script/rows/staff'
import { defineActions } from '../service'
import type { Institution } from '../world/institution'
import { contactRecord } from './staff'

const campusCode = ({ id }: Institution, campus: number) => `${id}0${campus}`

export default defineActions({
  'API_BingRenYW.svc': {
    GetTongXunLYQ: (_, { institution }): DirectoryCampus[] =>
      institution.campuses.map((YiYuanMC, index) => ({
        JiGouDM: campusCode(institution, index + 1),
        YiYuanMC
      })),

    GetTongXunLKS: ({ JiGouDM }, { institution }): DirectoryDepartment[] =>
      institution.departments
        .filter(({ campus }) => !JiGouDM || JiGouDM === campusCode(institution, campus))
        .map(department => ({
          KeShiID: department.id,
          KeShiMC: department.name,
          RenShu: institution.staff.filter(person => person.department === department).length
        })),

    GetTongXunLKSRY: ({ KeShiID }, { institution, address }) =>
      institution.staff
        .filter(({ department }) => department.id === KeShiID)
        .map(person => contactRecord(person, address))
  }
})
