import { asText, equals } from '@/script/serviceValue'
import { valueByHospital, isParameterOn } from '@/script/parameters'
import type { ModuleCategory, ModuleRecord, PushKind } from '@/script/rows/home'
import { isCommunityUser } from '@/script/session'
import { loadPage, resolvePageAddress } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** Parameters of every module page. */
export interface ModuleLaunchParam {
  title: string
  /** The module's address as the service sent it. */
  url: string
  code: string
}

export interface ModuleTile {
  name: string
  icon: string
  view_name: string
  view_url: string
  view_pageParam?: ModuleLaunchParam
  code?: string
  /** "1": something new waits in the module. */
  mark?: string
}

/** How many modules the home page shows beside "全部". */
export const MAX_HOME_MODULES = 11

/** Pages for which a hospital has its own variant. */
const pagesByHospital: Record<string, Record<string, string>> = {
  '0009': {
    ChuangWeiShiYongContainer: 'ChuangWeiShiYongContainer_WDKP',
    DangJianYDContainer: 'DangJianYDContainer_WDKP'
  }
}
const categorisedApprovalPages: Record<string, string> = { WorkFlowListContainer: 'WorkFlowDFLList_win' }

/** The page that a module address leads to. */
export function getMoKuaiUrl(address: string): string {
  if (/^https?:\/\//i.test(address)) return 'html/GongYong/Url_win'
  if (/\.html|\//.test(address)) return resolvePageAddress(address, 'html/')
  const pageByAddress = {
    ...valueByHospital(pagesByHospital, {}),
    ...(isParameterOn('OA大类') && categorisedApprovalPages)
  }
  return `html/MyCustom/${pageByAddress[address] ?? address}`
}

export function toModuleTile(record: ModuleRecord): ModuleTile {
  const name = asText(record.MoKuaiMC)
  const { MoKuaiDZ: url, MoKuaiBM: code, TuPianYS } = record
  const view_url = getMoKuaiUrl(url)
  return {
    name,
    icon: TuPianYS || 'icon-folder fontBlue',
    view_name: view_url.split('/').at(-1)!,
    view_url,
    view_pageParam: { title: name, url, code },
    code,
    mark: tipModules().includes(code) ? '1' : '0'
  }
}

export const openModule = ({ view_name, view_url, view_pageParam }: ModuleTile) =>
  openWindow({ name: view_name, page: view_url, pageParam: view_pageParam })

/** Loads the page while the finger is still on the tile. */
export const preloadModule = ({ view_url }: ModuleTile) => loadPage(view_url).catch(() => {})

/** The module that each kind of push marks. */
export const moduleCodeByPush: Partial<Record<PushKind, string>> = {
  医学资讯: 'N01',
  院内资讯: 'N02',
  典型病例: 'N04',
  医联体资讯: 'U04',
  注册审核推送: 'N14',
  新邮件推送: 'N07',
  新审批推送: 'C05',
  抗生素审批: 'N21',
  移动签名: 'N23'
}
export const canBeMarked = (code?: string) => Object.values(moduleCodeByPush).includes(code!)

/** Codes of the marked modules, in the order in which they were marked. */
export const tipModules = (): string[] => JSON.parse(storage.get('tipModules') || '[]')

export function markModule(code: string, isMarked: boolean): void {
  const codes = tipModules()
  if (codes.includes(code) === isMarked) return
  storage.set('tipModules', JSON.stringify(isMarked ? [...codes, code] : codes.filter(one => one !== code)))
}

const categories: ModuleCategory[] = ['临床服务', '日常业务', '知识库', 'OA办公', '运营分析', '医联体']

/** The enabled modules by category. Community clinics see only those of the alliance (医联体). */
export const modulesByCategory = (modules: ModuleRecord[]) =>
  categories
    .filter(category => category === '医联体' || !isCommunityUser())
    .map(category => ({
      category,
      tiles: modules
        .filter(({ FenLei, QiYongBZ }) => equals(FenLei, category) && equals(QiYongBZ, 1))
        .map(record => ({ ...toModuleTile(record), icon: record.TuPianYS || 'icon-folder fontGrey' }))
    }))
