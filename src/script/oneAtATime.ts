import { hasInjectionContext, inject, ref } from 'vue'
import { completeForms, alertClosedUnsaved } from '@/shell/pendingInputs'
import { pageKey } from '@/shell/page'
import { currentTurn, resumeTurn } from '@/shell/turn'

/**
 * Wraps a save so that taps do nothing while it runs; `save.busy` tells templates so. It first waits for pictures
 * and dictated words that are still being added to the page's form. After `save.end()` it never runs again: for a
 * form that still shows for a moment after its save has succeeded.
 *
 *     const save = oneAtATime(async () => { ... })
 *     <button :disabled="save.busy" @click="save()">
 */
export function oneAtATime<A extends unknown[], R>(run: (...args: A) => Promise<R>) {
  const busy = ref(false)
  const ended = ref(false)
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  async function save(...args: A): Promise<R | undefined> {
    if (busy.value || ended.value) return
    busy.value = true
    try {
      const turn = currentTurn()
      const isComplete = page && completeForms(page)
      if (isComplete) {
        const heading = page.heading
        if (!(await isComplete)) return void (page.closed && alertClosedUnsaved(heading))
        await resumeTurn(turn)
      }
      return await run(...args)
    } finally {
      busy.value = false
    }
  }
  const state = {
    busy: { get: () => busy.value || ended.value },
    ended: { get: () => ended.value },
    end: { value: () => (ended.value = true) }
  }
  return Object.defineProperties(save, state) as typeof save & {
    readonly busy: boolean
    readonly ended: boolean
    end(): void
  }
}

/**
 * For a save of several requests: a step that has succeeded isn't repeated when a later one fails and the user taps
 * again. Call `steps.reset()` when the form has changed or all is done. `steps.isBegun()` tells whether any step has
 * succeeded.
 */
export function onceEach() {
  const answers = new Map<string, unknown>()
  async function step<R>(name: string, run: () => Promise<R | undefined>): Promise<R | undefined> {
    if (!answers.has(name)) {
      const answer = await run()
      if (answer === undefined) return
      answers.set(name, answer)
    }
    return answers.get(name) as R
  }
  return Object.assign(step, { reset: () => answers.clear(), isBegun: () => answers.size > 0 })
}
