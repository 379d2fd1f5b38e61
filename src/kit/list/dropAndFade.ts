/** Moves a chosen item down by `distance` px while it fades out. Resolves when it is gone. */
export function dropAndFade(item: HTMLElement, distance: number): Promise<unknown> {
  const halfway = `translateY(${distance / 2}px)`
  const { finished } = item.animate(
    [
      { opacity: 1 },
      { opacity: 0.9, transform: halfway, offset: 0.5 },
      { opacity: 0.5, transform: halfway, offset: 0.5 },
      { opacity: 0, transform: `translate(-25cqw, ${distance}px)` }
    ],
    { duration: 450 }
  )
  return finished
}
