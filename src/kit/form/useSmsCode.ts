import { computed, ref } from 'vue'
import { usePage } from '@/shell/page'

/** A button to request an SMS code. It can be tapped again at once after a failure, or 61 seconds after a success. */
export function useSmsCode<A extends unknown[]>(sendCode: (...args: A) => Promise<unknown>) {
  const page = usePage()
  const isWaiting = ref(false)
  const shownSeconds = ref(0)

  async function requestCode(...args: A) {
    if (isWaiting.value) return
    isWaiting.value = true
    if (!(await sendCode(...args))) isWaiting.value = false
    else countDown()
  }
  function countDown() {
    let secondsLeft = 60
    const stopTimer = page.setInterval(1000, () => {
      shownSeconds.value = secondsLeft--
      if (shownSeconds.value) return
      stopTimer()
      isWaiting.value = false
    })
  }
  return {
    requestCode,
    isWaiting,
    buttonText: computed(() => (shownSeconds.value ? String(shownSeconds.value) : '获取验证码'))
  }
}
