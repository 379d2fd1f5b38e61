import { watch } from 'vue'
import { usePage } from '@/shell/page'
import { today } from '@/shell/system'

/**
 * Runs on every next day, once the page is seen: nobody may take what the day before has told for today's. What isn't
 * ready then is tried again whenever the page comes back into sight.
 */
export function onNextDay(run: () => void, isReady = () => true): void {
  const page = usePage()
  let known = today.value
  watch([today, () => page.visible], ([day, isSeen]) => {
    if (!isSeen || day === known || !isReady()) return
    known = day
    run()
  })
}
