import { nextTick, onMounted, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import { screen } from '@/shell/windows'

/** Keeps in sight what somebody who reads back is reading, while the phone is turned. */
export function usePlace(isReadingBack: () => boolean) {
  const page = usePage()
  /** The line at the top of the page, and what part of it lies above. */
  let place: { line: Element; above: number } | undefined
  /** Until the next touch all that moves has moved by that. */
  let isTurned = false
  /** The heights that the browser remembers of lines out of sight are no longer theirs. */
  const isResized = ref(false)

  function note() {
    // The browser may scroll by itself before anybody knows of the turning.
    if (!page.visible || page.element.clientWidth !== screen.width) return
    const { left, top } = page.element.getBoundingClientRect()
    const line =
      isReadingBack() && document.elementFromPoint(left + 1, top + 1)?.closest('.batch > *, .batch')
    if (!line) return void (place = undefined)
    const { top: start, height } = line.getBoundingClientRect()
    place = { line, above: (top - start) / height }
  }
  onMounted(() => {
    page.element.addEventListener('scroll', note, { passive: true })
    page.element.addEventListener('pointerdown', () => (isTurned = false), { capture: true })
  })
  watch(
    () => screen.width,
    () => (isTurned = isResized.value = true),
    { flush: 'sync' }
  )

  /** Whether there is a place to keep. */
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
