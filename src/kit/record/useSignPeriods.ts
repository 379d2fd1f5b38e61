import { computed, ref, shallowRef } from 'vue'
import { appService } from '@/script/api'
import { usageLogNames } from '@/script/log'
import type { ServiceValue } from '@/script/serviceValue'
import type { LineChart } from '../charts/chart'
import { onNextDay } from '../list/onNextDay'
import { periodsOf } from './vitalSigns'

type Charts = Record<string, LineChart>

/**
 * The periods of a record's vital signs, and the charts of the chosen period. If `loadCharts` resolves to undefined,
 * the previous charts stay. `reloadPeriod` is called on each new day to load everything again.
 */
export function useSignPeriods(
  loadCharts: (ShuJuFW: string) => Promise<Charts | undefined>,
  reloadPeriod: (periodIndex: number) => void
) {
  const weekCount = ref<ServiceValue>()
  const periods = computed(() => periodsOf(weekCount.value))
  const chosenIndex = ref(0)
  const shownPeriod = shallowRef<{ periodIndex: number; charts: Charts }>()

  async function choosePeriod(periodIndex: number) {
    chosenIndex.value = periodIndex
    // Logged later, so that the readings are requested first.
    setTimeout(() => appService.moduleClickedLog(usageLogNames.ShengMingTz), 500)
    const charts = await loadCharts(periods.value[periodIndex]?.ShuJuFW ?? '1')
    if (charts) shownPeriod.value = { periodIndex, charts }
    // If the previous charts stay, their period is marked again.
    chosenIndex.value = shownPeriod.value?.periodIndex ?? periodIndex
  }
  onNextDay(() => reloadPeriod(chosenIndex.value))
  return {
    weekCount,
    periodTitles: computed(() => periods.value.map(({ title }) => title)),
    chosenIndex,
    shownPeriod,
    choosePeriod
  }
}
