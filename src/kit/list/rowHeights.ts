/** How high the rows of each page were when it was last open. */
const guesses = new Map<string, number>()

/** Where the rows of a list lie: heights not seen yet count as the average of the others. */
export function rowHeights(page: string) {
  const guess = guesses.get(page) ?? 72
  const seen: (number | undefined)[] = []
  let sum = 0
  let count = 0
  const height = (index: number) => seen[index] ?? (count ? sum / count : guess)

  return {
    set(index: number, height: number) {
      if (!height || height === seen[index]) return
      if (seen[index] === undefined) count++
      sum += height - (seen[index] ?? 0)
      seen[index] = height
      guesses.set(page, sum / count)
    },
    /** Upper edge of a row; for the number of rows their whole height. */
    top(index: number) {
      let top = 0
      for (let above = 0; above < index; above++) top += height(above)
      return top
    },
    /** The row at a distance from the top, the last one beyond it. */
    rowAt(distance: number, rows: number) {
      let [index, bottom] = [0, height(0)]
      while (bottom <= distance && index < rows - 1) bottom += height(++index)
      return index
    }
  }
}
