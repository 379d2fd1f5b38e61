let touched = performance.now()
const note = () => void (touched = performance.now())
for (const type of ['pointerdown', 'pointermove', 'scroll', 'input'])
  globalThis.addEventListener?.(type, note, { capture: true, passive: true })

/** Runs once the user has left the screen alone for a while: for work that would make a tap or a scroll stutter. */
export function atRest(run: () => void, pause = 2000): void {
  const left = touched + pause - performance.now()
  setTimeout(() => (left > 0 ? atRest(run, pause) : run()), left)
}
