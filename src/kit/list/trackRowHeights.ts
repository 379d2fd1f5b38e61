/** Average row height of each page when it was last open. */
const averageHeights = new Map<string, number>()

/** Tells where the rows of a list lie. Those not measured yet count as high as the average. */
export function trackRowHeights(pagePath: string) {
  const expectedHeight = averageHeights.get(pagePath) ?? 72
  const measuredHeights: (number | undefined)[] = []
  let measuredSum = 0
  let measuredCount = 0
  const heightOf = (index: number) =>
    measuredHeights[index] ?? (measuredCount ? measuredSum / measuredCount : expectedHeight)

  return {
    setHeight(index: number, height: number) {
      if (!height || height === measuredHeights[index]) return
      if (measuredHeights[index] === undefined) measuredCount++
      measuredSum += height - (measuredHeights[index] ?? 0)
      measuredHeights[index] = height
      averageHeights.set(pagePath, measuredSum / measuredCount)
    },
    /** Upper edge of a row; `topOf(rowCount)` is the height of the whole list. */
    topOf(index: number) {
      let top = 0
      for (let previousIndex = 0; previousIndex < index; previousIndex++) top += heightOf(previousIndex)
      return top
    },
    /** The row at a distance from the top, or the last one if the list is shorter. */
    rowIndexAt(distance: number, rowCount: number) {
      let [index, bottom] = [0, heightOf(0)]
      while (bottom <= distance && index < rowCount - 1) bottom += heightOf(++index)
      return index
    }
  }
}
