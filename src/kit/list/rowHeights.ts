/** Average row height of each page when it was last open. */
const guesses = new Map<string, number>()

/** Tells where the rows of a list lie. Those not measured yet count as high as the average. */
export function rowHeights(page: string) {
  const guess = guesses.get(page) ?? 72
  const measured: (number | undefined)[] = []
  let sum = 0
  let count = 0
  const height = (index: number) => measured[index] ?? (count ? sum / count : guess)

  return {
    set(index: number, height: number) {
      if (!height || height === measured[index]) return
      if (measured[index] === undefined) count++
      sum += height - (measured[index] ?? 0)
      measured[index] = height
      guesses.set(page, sum / count)
    },
    /** Upper edge of a row; `top(rows.length)` is the height of the whole list. */
    top(index: number) {
      let top = 0
      for (let above = 0; above < index; above++) top += height(above)
      return top
    },
    /** The row at a distance from the top, or the last one if the list is shorter. */
    rowAt(distance: number, rows: number) {
      let [index, bottom] = [0, height(0)]
      while (bottom <= distance && index < rows - 1) bottom += height(++index)
      return index
    }
  }
}
