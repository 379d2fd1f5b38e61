import { onMounted, onUnmounted, type ShallowRef } from 'vue'
import { usePage } from '@/shell/page'

/**
 * For a table that may be wider than its page: of what has the class `heads`, the columns whose text is only partly in
 * sight are veiled, as 104.17% would read as 04.17%. `data-more` says that further columns follow.
 */
export function useColumnsInSight(table: Readonly<ShallowRef<HTMLElement | null>>): void {
  const page = usePage()
  function look() {
    const heads = [...(table.value!.querySelector('.heads')?.children ?? [])]
    const places = heads.map(head => {
      const { left, right } = head.getBoundingClientRect()
      const { paddingLeft, paddingRight } = getComputedStyle(head)
      return { from: left + parseFloat(paddingLeft), to: right - parseFloat(paddingRight), right }
    })
    const { left, right: end } = page.element.getBoundingClientRect()
    heads.forEach((head, at) => {
      const { from, to } = places[at]
      // The first column may stay in sight, above the others.
      const start = at ? Math.max(left, places[0].right) : left
      // Words that have no room beside it can only be read piece by piece.
      const fits = to - from <= end - start
      head.toggleAttribute('data-cut', fits && (from < start - 0.5 || to > end + 0.5))
    })
    table.value!.toggleAttribute(
      'data-more',
      places.some(({ to }) => to > end + 0.5)
    )
  }
  const resized = new ResizeObserver(look)
  onMounted(() => {
    resized.observe(page.element)
    resized.observe(table.value!)
    // The table itself scrolls, or what it stands in.
    page.element.addEventListener('scroll', look, { capture: true, passive: true })
  })
  onUnmounted(() => {
    resized.disconnect()
    page.element.removeEventListener('scroll', look, { capture: true })
  })
}
