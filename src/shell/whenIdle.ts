let lastUseTime = performance.now()
const recordUse = () => void (lastUseTime = performance.now())
for (const eventName of ['pointerdown', 'pointermove', 'scroll', 'input'])
  globalThis.addEventListener?.(eventName, recordUse, { capture: true, passive: true })

/** How long the user has left the screen alone. */
export const getUnusedMinutes = () => (performance.now() - lastUseTime) / 60_000

/** Runs once the user has left the screen alone for a while: for work that would make a tap or a scroll stutter. */
export function whenIdle(callback: () => void, idleTime = 2000): void {
  const waitTime = lastUseTime + idleTime - performance.now()
  setTimeout(() => (waitTime > 0 ? whenIdle(callback, idleTime) : callback()), waitTime)
}
