import { computed, ref } from 'vue'
import { usePage } from '@/shell/page'

/** A button to request an SMS code. It can be tapped again at once after a failure, or 61 seconds after a success. */
export function useSmsCode<A extends unknown[]>(ask: (...args: A) => Promise<unknown>) {
  const page = usePage()
  const waiting = ref(false)
  const seconds = ref(0)

  async function request(...args: A) {
    if (waiting.value) return
    waiting.value = true
    if (!(await ask(...args))) waiting.value = false
    else countDown()
  }
  function countDown() {
    let next = 60
    const stop = page.every(1000, () => {
      seconds.value = next--
      if (seconds.value) return
      stop()
      waiting.value = false
    })
  }
  return {
    request,
    waiting,
    text: computed(() => (seconds.value ? String(seconds.value) : '获取验证码'))
  }
}
