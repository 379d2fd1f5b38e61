import { watch } from 'vue'
import { usePage } from '@/shell/page'
import { today } from '@/shell/system'

/**
 * Calls `run` on each new day, as soon as the page is visible, so that yesterday's rows don't pass for today's. If
 * `isReady` returns false, it tries again whenever the page comes back into sight.
 */
export function onNextDay(run: () => void, isReady = () => true): void {
  const page = usePage()
  let knownDay = today.value
  watch([today, () => page.visible], ([day, isVisible]) => {
    if (!isVisible || day === knownDay || !isReady()) return
    knownDay = day
    run()
  })
}
