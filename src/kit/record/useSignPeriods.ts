import { computed, ref, shallowRef } from 'vue'
import { appService } from '@/script/api'
import { modules } from '@/script/log'
import type { Loose } from '@/script/loose'
import type { LineChart } from '../charts/lineChart'
import { periodsOf } from './vitalSigns'

type Charts = Record<string, LineChart>

/** The periods of a record's vital signs, and the charts of the chosen one. Where `load` has none, the former stay. */
export function useSignPeriods(load: (ShuJuFW: string) => Promise<Charts | undefined>) {
  const weeks = ref<Loose>()
  const periods = computed(() => periodsOf(weeks.value))
  const chosen = ref(0)
  const shown = shallowRef<{ period: number; charts: Charts }>()

  async function choose(period: number) {
    chosen.value = period
    // The readings go first.
    setTimeout(() => appService.moduleClickedLog(modules.ShengMingTz), 500)
    const charts = await load(periods.value[period]?.ShuJuFW ?? '1')
    if (charts) shown.value = { period, charts }
    // The mark goes back to the period whose charts stay.
    chosen.value = shown.value?.period ?? period
  }
  return { weeks, titles: computed(() => periods.value.map(({ title }) => title)), chosen, shown, choose }
}
