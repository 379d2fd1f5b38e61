let lastUse = performance.now()
const noteUse = () => void (lastUse = performance.now())
for (const type of ['pointerdown', 'pointermove', 'scroll', 'input'])
  globalThis.addEventListener?.(type, noteUse, { capture: true, passive: true })

/** Runs once the user has left the screen alone for a while: for work that would make a tap or a scroll stutter. */
export function whenIdle(run: () => void, pause = 2000): void {
  const wait = lastUse + pause - performance.now()
  setTimeout(() => (wait > 0 ? whenIdle(run, pause) : run()), wait)
}
