import { computed, ref, shallowRef } from 'vue'
import { appService } from '@/script/api'
import { modules } from '@/script/log'
import type { Loose } from '@/script/loose'
import type { LineChart } from '../charts/chart'
import { onNextDay } from '../list/onNextDay'
import { periodsOf } from './vitalSigns'

type Charts = Record<string, LineChart>

/**
 * The periods of a record's vital signs, and the charts of the chosen period. If `chartsOf` resolves to undefined,
 * the previous charts stay. `renew` is called on each new day to load everything again.
 */
export function useSignPeriods(
  chartsOf: (ShuJuFW: string) => Promise<Charts | undefined>,
  renew: (period: number) => void
) {
  const weeks = ref<Loose>()
  const periods = computed(() => periodsOf(weeks.value))
  const chosen = ref(0)
  const shown = shallowRef<{ period: number; charts: Charts }>()

  async function choose(period: number) {
    chosen.value = period
    // Logged later, so that the readings are requested first.
    setTimeout(() => appService.moduleClickedLog(modules.ShengMingTz), 500)
    const charts = await chartsOf(periods.value[period]?.ShuJuFW ?? '1')
    if (charts) shown.value = { period, charts }
    // If the previous charts stay, their period is marked again.
    chosen.value = shown.value?.period ?? period
  }
  onNextDay(() => renew(chosen.value))
  return { weeks, titles: computed(() => periods.value.map(({ title }) => title)), chosen, shown, choose }
}
