import { nextTick, onMounted, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import { screen } from '@/shell/windows'

/** Keeps older messages in sight if the phone is turned while the user reads them. */
export function useReadingPlace(isScrolledUp: () => boolean) {
  const page = usePage()
  /** The message or batch at the top of the page, and how much of it is out of sight. */
  let readingPlace: { lineOrBatch: Element; hiddenFraction: number } | undefined
  /** The phone was turned and the page not touched since, so any scrolling comes from the turn. */
  let isUntouchedSinceRotation = false
  /** After a turn, the heights that the browser remembers for lines out of sight are wrong. */
  const wasRotated = ref(false)

  function rememberPlace() {
    // On a turn the browser may scroll by itself before `screen.width` has changed.
    if (!page.visible || page.element.clientWidth !== screen.width) return
    const { left, top } = page.element.getBoundingClientRect()
    const lineOrBatch =
      isScrolledUp() && document.elementFromPoint(left + 1, top + 1)?.closest('.batch > *, .batch')
    if (!lineOrBatch) return void (readingPlace = undefined)
    const { top: lineTop, height } = lineOrBatch.getBoundingClientRect()
    readingPlace = { lineOrBatch, hiddenFraction: (top - lineTop) / height }
  }
  onMounted(() => {
    page.element.addEventListener('scroll', rememberPlace, { passive: true })
    page.element.addEventListener('pointerdown', () => (isUntouchedSinceRotation = false), { capture: true })
  })
  watch(
    () => screen.width,
    () => (isUntouchedSinceRotation = wasRotated.value = true),
    { flush: 'sync' }
  )

  /** After a turn, scrolls back to the remembered place. Resolves to false if there is none. */
  async function restorePlace() {
    if (!isUntouchedSinceRotation || !readingPlace) return false
    const { lineOrBatch, hiddenFraction } = readingPlace
    await nextTick()
    const { top, height } = lineOrBatch.getBoundingClientRect()
    page.element.scrollTop += top + hiddenFraction * height - page.element.getBoundingClientRect().top
    return true
  }
  return { wasRotated, restorePlace }
}
