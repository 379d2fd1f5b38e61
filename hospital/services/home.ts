import type { ModuleCategory, ModuleRecord } from '../../src/script/rows/home'
import { memoize } from '../memoize'
import { defineActions, type Context } from '../service'
import { customModulesOf } from '../world/figures/customModules'
import { disabledModuleCodes, defaultModuleCodes, modules } from '../world/data/modules'
import type { Staff } from '../world/staff'

/** The modules that a person has chosen for the home page, in order. */
const chosenModulesOf = memoize((_: Staff): { codes: string[] } => ({ codes: [] }))

export default defineActions({
  'API_GongYongYW.svc': {
    GetMoKuaiDZList(_, context) {
      const allModules = listModules(context, () => true)
      return chosenModulesOf(context.user).codes.flatMap(
        code => allModules.find(({ MoKuaiBM }) => MoKuaiBM === code) ?? []
      )
    },

    SaveMoKuaiDZ({ MoKuaiBM }, { user }) {
      chosenModulesOf(user).codes = MoKuaiBM.split(',').filter(Boolean)
    }
  },

  'API_BingRenYW.svc': {
    /**
     * The modules for a post and a category of staff, the most needed first; community clinics have the
     * alliance's. A request without `ZhiWu` gets the modules that the hospital has added itself.
     */
    GetMoKuaiQXList({ ZhiWu, ZhiGongLB }, context) {
      if (ZhiWu === undefined) return customModulesOf(context)
      const isLeader = ZhiWu.endsWith('院长')
      const topModuleCodes =
        defaultModuleCodes[ZhiWu] ?? defaultModuleCodes[isLeader ? '院长' : ZhiGongLB] ?? []
      const rankOf = ({ MoKuaiBM }: ModuleRecord) => topModuleCodes.indexOf(MoKuaiBM) + 1 || Infinity
      const mayUse = (userGroups: string[], category: ModuleCategory) =>
        context.user.communityId
          ? category === '医联体'
          : isLeader || ['全部', ZhiWu, ZhiGongLB].some(one => one && userGroups.includes(one))
      return listModules(context, mayUse).sort((a, b) =>
        rankOf(a) === rankOf(b) ? 0 : rankOf(a) - rankOf(b)
      )
    }
  }
})

function listModules(
  { addressOf }: Context,
  mayUse: (userGroups: string[], category: ModuleCategory) => boolean
) {
  return Object.entries(modules).flatMap(([categoryName, rows]) => {
    const FenLei = categoryName as ModuleCategory
    return rows
      .filter(([, , , , joinedUserGroups]) => mayUse(joinedUserGroups.split(' '), FenLei))
      .map(([MoKuaiBM, MoKuaiMC, pageAddress, TuPianYS]): ModuleRecord => ({
        MoKuaiBM,
        MoKuaiMC,
        MoKuaiDZ: pageAddress.replace('{hospital}', addressOf('')),
        TuPianYS,
        QiYongBZ: disabledModuleCodes.includes(MoKuaiBM) ? '0' : '1',
        FenLei
      }))
  })
}
