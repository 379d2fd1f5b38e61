import { readJsonList } from '@/script/json'
import { is, type Loose } from '@/script/loose'
import type { BiContentItem } from '@/script/rows/reports'

export interface OperationTile {
  title: string
  icon?: string
  /** The address of a BI page. */
  url?: string
}

export interface ModuleRight {
  模块ID: Loose
  权限标志: Loose
}

const known: Record<string, Partial<OperationTile>> = {
  今日挂号: { icon: 'icon-ticket fontOrange' },
  近一个月入出院情况: { title: '月出入院情况', icon: 'icon-chart-line fontGreen' }
}

const biTiles = (content: string): OperationTile[] =>
  readJsonList<BiContentItem>(content).flatMap(({ Data }) =>
    Data ? { title: Data.GongNengMC, url: Data.Url ?? '', ...known[Data.GongNengMC] } : []
  )

/** The department overview and, with the right to them, the pages that the BI server lists. */
export const operationTiles = (content: string, rights: ModuleRight[] = []): OperationTile[] => [
  { title: '科室概况', icon: 'icon-department fontBlue' },
  ...(rights.some(right => is(right.模块ID, 'C02') && is(right.权限标志, 2)) ? biTiles(content) : [])
]
