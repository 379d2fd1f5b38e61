import type { HospitalRule } from '../../../src/script/rows/more'
import { defineActions } from '../../service'

const rules = [
  ['三级查房制度.txt', '20240301.txt'],
  ['危急值报告制度.txt', '20240418.txt'],
  ['值班和交接班制度.txt', '20250109.txt']
] as const

export default defineActions({
  HospitalRules: {
    GetHospitalRulesList: (_, { addressOf }): { Data: HospitalRule[] } => ({
      Data: rules.map(([规章名称, fileName]) => ({
        规章名称,
        规章附件地址: addressOf(`files/rules/${fileName}`)
      }))
    })
  }
})
