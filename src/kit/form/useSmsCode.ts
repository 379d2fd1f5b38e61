import { computed, ref } from 'vue'
import { usePage } from '@/shell/page'

/** The button that asks for an SMS code: free again at once after a failure, 61 seconds after a success. */
export function useSmsCode<A extends unknown[]>(ask: (...args: A) => Promise<unknown>) {
  const page = usePage()
  const waiting = ref(false)
  const left = ref(0)

  async function request(...args: A) {
    if (waiting.value) return
    waiting.value = true
    if (!(await ask(...args))) waiting.value = false
    else countDown()
  }
  function countDown() {
    let next = 60
    const stop = page.every(1000, () => {
      left.value = next--
      if (left.value) return
      stop()
      waiting.value = false
    })
  }
  return { request, waiting, text: computed(() => (left.value ? String(left.value) : '获取验证码')) }
}
