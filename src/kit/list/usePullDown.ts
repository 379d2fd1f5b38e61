import { reactive } from 'vue'
import { getCurrentTime } from '@/script/dates'
import { usePage } from '@/shell/page'

/**
 * Lets the page be pulled down for news. `start` pulls without a finger, `end` takes the sign away, `renewed` notes the
 * time that it tells.
 */
export function usePullDown(reload: () => void, pullText = '下拉刷新...') {
  const texts = reactive({ pull: pullText, release: '松开刷新...' })
  const { start, end } = usePage().onPullDown(reload, texts)
  return { start, end, renewed: () => (texts.pull = `${pullText} 上次 ${getCurrentTime().slice(11, 16)}`) }
}
