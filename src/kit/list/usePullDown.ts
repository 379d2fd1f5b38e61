import { reactive } from 'vue'
import { getCurrentTime } from '@/script/dates'
import { usePage } from '@/shell/page'

/**
 * Calls `onPull` when the page is pulled down. `start` does so without a finger, `end` hides the indicator above the
 * page, and `showReloadTime` adds the time of the last load to its text.
 */
export function usePullDown(onPull: () => void, pullText = '下拉刷新...') {
  const texts = reactive({ pull: pullText, release: '松开刷新...' })
  const { start, end } = usePage().onPullDown(onPull, texts)
  return {
    start,
    end,
    showReloadTime: () => (texts.pull = `${pullText} 上次 ${getCurrentTime().slice(11, 16)}`)
  }
}
