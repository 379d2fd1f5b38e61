import { hasInjectionContext, inject, ref } from 'vue'
import { completeForms, tellLeft } from '@/shell/arrivals'
import { pageKey } from '@/shell/page'
import { currentTurn, takeTurn } from '@/shell/turn'

/**
 * A save that runs once at a time: taps while it runs do nothing. `save.busy` tells templates so. It begins when the
 * pictures and dictated words that are on their way into the page's form have arrived.
 *
 *     const save = once(async () => { ... })
 *     <button :disabled="save.busy" @click="save()">
 */
export function once<A extends unknown[], R>(run: (...args: A) => Promise<R>) {
  const busy = ref(false)
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  async function save(...args: A): Promise<R | undefined> {
    if (busy.value) return
    busy.value = true
    try {
      const turn = currentTurn()
      const isComplete = page && completeForms(page)
      if (isComplete) {
        const about = page.heading
        if (!(await isComplete)) return void (page.closed && tellLeft(about))
        await takeTurn(turn)
      }
      return await run(...args)
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(save, 'busy', { get: () => busy.value }) as typeof save & {
    readonly busy: boolean
  }
}

/**
 * For a save of several requests: a step that has answered is not asked again when a later one fails and the
 * user taps once more. `steps.reset()` when the form has changed or all is done; `steps.isBegun()` tells whether any
 * has answered.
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
