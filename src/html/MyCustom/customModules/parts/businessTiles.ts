import { readJsonList } from '@/script/json'
import { equals, type ServiceValue } from '@/script/serviceValue'
import type { BiContentItem } from '@/script/rows/reports'

export interface BusinessTile {
  title: string
  icon?: string
  /** The address of a BI page. */
  url?: string
}

export interface ModuleRight {
  模块ID: ServiceValue
  权限标志: ServiceValue
}

const tileDetailsByName: Record<string, Partial<BusinessTile>> = {
  今日挂号: { icon: 'icon-ticket fontOrange' },
  近一个月入出院情况: { title: '月出入院情况', icon: 'icon-chart-line fontGreen' }
}

const readBiTiles = (biTilesJson: string): BusinessTile[] =>
  readJsonList<BiContentItem>(biTilesJson).flatMap(({ Data }) =>
    Data ? { title: Data.GongNengMC, url: Data.Url ?? '', ...tileDetailsByName[Data.GongNengMC] } : []
  )

/** The department overview and, with the right to them, the pages that the BI server lists. */
export const toBusinessTiles = (biTilesJson: string, rights: ModuleRight[] = []): BusinessTile[] => [
  { title: '科室概况', icon: 'icon-department fontBlue' },
  ...(rights.some(right => equals(right.模块ID, 'C02') && equals(right.权限标志, 2))
    ? readBiTiles(biTilesJson)
    : [])
]
