import type { BarChart } from '@/kit/charts/barChart'
import type { DateRange } from '@/kit/pickers/dateRange'
import { asText } from '@/script/serviceValue'
import type { AllianceServiceVolume } from '@/script/rows/allianceNews'

export const allianceServices = [
  { name: '预约挂号', color: '#0688DE', listField: 'YuYueGHList' },
  { name: '检查预约', color: '#FFB751', listField: 'YuYueJCList' },
  { name: '住院申请', color: '#e51c23', listField: 'YuYueZYList' },
  { name: '转诊申请', color: '#00BB00', listField: 'YuYueFYList' }
] as const

export const toVolumeParams = (range: DateRange) => ({ KaiShiSJ: range.startTime, JieShuSJ: range.endTime })

export function toVolumeChart(serviceVolume: AllianceServiceVolume): BarChart & { height: number } {
  const categories = (serviceVolume.YuYueGHList ?? []).map(entry => asText(entry.SheQuMC))
  return {
    categories,
    unit: '人次',
    series: allianceServices.map(({ name, color, listField }) => ({
      name,
      color,
      values: (serviceVolume[listField] ?? []).map(
        entry => parseInt(asText(entry.RenCi).replaceAll(',', '')) || 0
      )
    })),
    height: Math.max(300, categories.length * 50 + 100)
  }
}
