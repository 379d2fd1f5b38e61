import { onMounted, onUnmounted, type ShallowRef } from 'vue'
import { usePage } from '@/shell/page'

/**
 * Veils the columns that are cut off at an edge of the page, because 104.17% would read as 04.17%. Their heads, in
 * the row with the class `heads`, get `data-cut`. The table has `data-more` while further columns follow.
 */
export function useCutColumnMarks(table: Readonly<ShallowRef<HTMLElement | null>>): void {
  const page = usePage()
  function markColumns() {
    const heads = [...(table.value!.querySelector('.heads')?.children ?? [])]
    const columnEdges = heads.map(head => {
      const { left, right } = head.getBoundingClientRect()
      const { paddingLeft, paddingRight } = getComputedStyle(head)
      return { from: left + parseFloat(paddingLeft), to: right - parseFloat(paddingRight), right }
    })
    const { left, right: visibleRight } = page.element.getBoundingClientRect()
    heads.forEach((head, index) => {
      const { from, to } = columnEdges[index]
      // The first column may stay in place, above the others.
      const visibleLeft = index ? Math.max(left, columnEdges[0].right) : left
      // A column wider than the visible part can only be read piece by piece.
      const fits = to - from <= visibleRight - visibleLeft
      head.toggleAttribute('data-cut', fits && (from < visibleLeft - 0.5 || to > visibleRight + 0.5))
    })
    table.value!.toggleAttribute(
      'data-more',
      columnEdges.some(({ to }) => to > visibleRight + 0.5)
    )
  }
  const resizeObserver = new ResizeObserver(markColumns)
  onMounted(() => {
    resizeObserver.observe(page.element)
    resizeObserver.observe(table.value!)
    // Either the table itself scrolls, or an element around it.
    page.element.addEventListener('scroll', markColumns, { capture: true, passive: true })
  })
  onUnmounted(() => {
    resizeObserver.disconnect()
    page.element.removeEventListener('scroll', markColumns, { capture: true })
  })
}
