import { nextTick, onMounted, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import { screen } from '@/shell/windows'

/** Keeps older messages in sight if the phone is turned while the user reads them. */
export function useReadingPlace(isReadingBack: () => boolean) {
  const page = usePage()
  /** The message at the top of the page, and how much of it is out of sight. */
  let place: { line: Element; above: number } | undefined
  /** The phone was turned and the page not touched since, so any scrolling comes from the turn. */
  let isTurned = false
  /** After a turn, the heights that the browser remembers for lines out of sight are wrong. */
  const isResized = ref(false)

  function rememberPlace() {
    // On a turn the browser may scroll by itself before `screen.width` has changed.
    if (!page.visible || page.element.clientWidth !== screen.width) return
    const { left, top } = page.element.getBoundingClientRect()
    const line =
      isReadingBack() && document.elementFromPoint(left + 1, top + 1)?.closest('.batch > *, .batch')
    if (!line) return void (place = undefined)
    const { top: start, height } = line.getBoundingClientRect()
    place = { line, above: (top - start) / height }
  }
  onMounted(() => {
    page.element.addEventListener('scroll', rememberPlace, { passive: true })
    page.element.addEventListener('pointerdown', () => (isTurned = false), { capture: true })
  })
  watch(
    () => screen.width,
    () => (isTurned = isResized.value = true),
    { flush: 'sync' }
  )

  /** After a turn, scrolls back to the remembered place. Resolves to false if there is none. */
  async function keep() {
    if (!isTurned || !place) return false
    const { line, above } = place
    await nextTick()
    const { top, height } = line.getBoundingClientRect()
    page.element.scrollTop += top + above * height - page.element.getBoundingClientRect().top
    return true
  }
  return { isResized, keep }
}
