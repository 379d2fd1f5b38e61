import { hasInjectionContext, inject, ref } from 'vue'
import { finishPendingInputs, alertPageNotSaved } from '@/shell/pendingInputs'
import { pageKey } from '@/shell/page'
import { currentContext, resumeContext } from '@/shell/tapContext'

/**
 * Wraps a save so that taps do nothing while it runs; `save.busy` tells templates so. It first waits for pictures
 * and dictated words that are still being added to the page's form. After `save.end()` it never runs again: for a
 * form that still shows for a moment after its save has succeeded.
 *
 *     const save = oneAtATime(async () => { ... })
 *     <button :disabled="save.busy" @click="save()">
 */
export function oneAtATime<A extends unknown[], R>(run: (...args: A) => Promise<R>) {
  const isBusy = ref(false)
  const hasEnded = ref(false)
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  async function save(...args: A): Promise<R | undefined> {
    if (isBusy.value || hasEnded.value) return
    isBusy.value = true
    try {
      const context = currentContext()
      const inputCompletion = page && finishPendingInputs(page)
      if (inputCompletion) {
        const heading = page.heading
        if (!(await inputCompletion)) return void (page.closed && alertPageNotSaved(heading))
        await resumeContext(context)
      }
      return await run(...args)
    } finally {
      isBusy.value = false
    }
  }
  const saveProperties = {
    busy: { get: () => isBusy.value || hasEnded.value },
    ended: { get: () => hasEnded.value },
    end: { value: () => (hasEnded.value = true) }
  }
  return Object.defineProperties(save, saveProperties) as typeof save & {
    readonly busy: boolean
    readonly ended: boolean
    end(): void
  }
}

/**
 * For a save of several requests: a step that has succeeded isn't repeated when a later one fails and the user taps
 * again. Call `runStep.reset()` when the form has changed or all is done.
 */
export function createStepRunner() {
  const answerByStep = new Map<string, unknown>()
  async function runStep<R>(stepName: string, run: () => Promise<R | undefined>): Promise<R | undefined> {
    if (!answerByStep.has(stepName)) {
      const answer = await run()
      if (answer === undefined) return
      answerByStep.set(stepName, answer)
    }
    return answerByStep.get(stepName) as R
  }
  return Object.assign(runStep, {
    reset: () => answerByStep.clear(),
    hasSuccessfulStep: () => answerByStep.size > 0
  })
}
