import type { BarChart } from '@/kit/charts/barChart'
import type { DateRange } from '@/kit/pickers/dateRange'
import { asText } from '@/script/loose'
import type { AllianceServiceVolume } from '@/script/rows/allianceNews'

export const services = [
  { name: '预约挂号', color: '#0688DE', list: 'YuYueGHList' },
  { name: '检查预约', color: '#FFB751', list: 'YuYueJCList' },
  { name: '住院申请', color: '#e51c23', list: 'YuYueZYList' },
  { name: '转诊申请', color: '#00BB00', list: 'YuYueFYList' }
] as const

export const volumeParams = (range: DateRange) => ({ KaiShiSJ: range.startTime, JieShuSJ: range.endTime })

export function volumeChart(volume: AllianceServiceVolume): BarChart & { height: number } {
  const categories = (volume.YuYueGHList ?? []).map(entry => asText(entry.SheQuMC))
  return {
    categories,
    unit: '人次',
    series: services.map(({ name, color, list }) => ({
      name,
      color,
      values: (volume[list] ?? []).map(entry => parseInt(asText(entry.RenCi).replaceAll(',', '')) || 0)
    })),
    height: Math.max(300, categories.length * 50 + 100)
  }
}
