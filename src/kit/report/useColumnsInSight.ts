import { onMounted, onUnmounted, type ShallowRef } from 'vue'
import { usePage } from '@/shell/page'

/**
 * Veils the columns that are cut off at an edge of the page, because 104.17% would read as 04.17%. Their heads, in
 * the row with the class `heads`, get `data-cut`. The table has `data-more` while further columns follow.
 */
export function useColumnsInSight(table: Readonly<ShallowRef<HTMLElement | null>>): void {
  const page = usePage()
  function markColumns() {
    const heads = [...(table.value!.querySelector('.heads')?.children ?? [])]
    const places = heads.map(head => {
      const { left, right } = head.getBoundingClientRect()
      const { paddingLeft, paddingRight } = getComputedStyle(head)
      return { from: left + parseFloat(paddingLeft), to: right - parseFloat(paddingRight), right }
    })
    const { left, right: end } = page.element.getBoundingClientRect()
    heads.forEach((head, at) => {
      const { from, to } = places[at]
      // The first column may stay in place, above the others.
      const start = at ? Math.max(left, places[0].right) : left
      // A column wider than the visible part can only be read piece by piece.
      const fits = to - from <= end - start
      head.toggleAttribute('data-cut', fits && (from < start - 0.5 || to > end + 0.5))
    })
    table.value!.toggleAttribute(
      'data-more',
      places.some(({ to }) => to > end + 0.5)
    )
  }
  const resized = new ResizeObserver(markColumns)
  onMounted(() => {
    resized.observe(page.element)
    resized.observe(table.value!)
    // Either the table itself scrolls, or an element around it.
    page.element.addEventListener('scroll', markColumns, { capture: true, passive: true })
  })
  onUnmounted(() => {
    resized.disconnect()
    page.element.removeEventListener('scroll', markColumns, { capture: true })
  })
}
