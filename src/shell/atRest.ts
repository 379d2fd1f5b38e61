const PAUSE = 2000

/** Runs once the user has left the screen alone for a while: for work that would make a tap or a scroll stutter. */
export function atRest(run: () => void): void {
  const waiting = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  function wait() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      waiting.abort()
      run()
    }, PAUSE)
  }
  for (const type of ['pointerdown', 'pointermove', 'scroll', 'input'])
    globalThis.addEventListener?.(type, wait, { capture: true, passive: true, signal: waiting.signal })
  wait()
}
