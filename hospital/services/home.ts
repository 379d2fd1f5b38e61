import type { ModuleCategory, ModuleRecord } from '../../src/script/rows/home'
import { oncePer } from '../oncePer'
import { defineActions, type Context } from '../service'
import { customModules } from '../world/figures/customModules'
import { disabled, firstModules, modules } from '../world/data/modules'
import type { Staff } from '../world/staff'

/** The modules that a person has chosen for the home page, in order. */
const choices = oncePer((_: Staff): { codes: string[] } => ({ codes: [] }))

export default defineActions({
  'API_GongYongYW.svc': {
    GetMoKuaiDZList(_, context) {
      const all = listed(context, () => true)
      return choices(context.user).codes.flatMap(code => all.find(({ MoKuaiBM }) => MoKuaiBM === code) ?? [])
    },

    SaveMoKuaiDZ({ MoKuaiBM }, { user }) {
      choices(user).codes = MoKuaiBM.split(',').filter(Boolean)
    }
  },

  'API_BingRenYW.svc': {
    /**
     * The modules for a post and a category of staff, the most needed first; community clinics have the
     * alliance's. A request without `ZhiWu` gets the modules that the hospital has added itself.
     */
    GetMoKuaiQXList({ ZhiWu, ZhiGongLB }, context) {
      if (ZhiWu === undefined) return customModules(context)
      const isLeader = ZhiWu.endsWith('院长')
      const first = firstModules[ZhiWu] ?? firstModules[isLeader ? '院长' : ZhiGongLB] ?? []
      const rank = ({ MoKuaiBM }: ModuleRecord) => first.indexOf(MoKuaiBM) + 1 || Infinity
      const mayUse = (users: string[], category: ModuleCategory) =>
        context.user.community
          ? category === '医联体'
          : isLeader || ['全部', ZhiWu, ZhiGongLB].some(one => one && users.includes(one))
      return listed(context, mayUse).sort((a, b) => (rank(a) === rank(b) ? 0 : rank(a) - rank(b)))
    }
  }
})

function listed({ address }: Context, mayUse: (users: string[], category: ModuleCategory) => boolean) {
  return Object.entries(modules).flatMap(([name, rows]) => {
    const FenLei = name as ModuleCategory
    return rows
      .filter(([, , , , users]) => mayUse(users.split(' '), FenLei))
      .map(([MoKuaiBM, MoKuaiMC, page, TuPianYS]): ModuleRecord => ({
        MoKuaiBM,
        MoKuaiMC,
        MoKuaiDZ: page.replace('{hospital}', address('')),
        TuPianYS,
        QiYongBZ: disabled.includes(MoKuaiBM) ? '0' : '1',
        FenLei
      }))
  })
}
