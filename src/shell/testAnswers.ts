/**
 * Answers that a test gives in advance to pickers, camera, scanner and the like, oldest first for each kind. A build
 * for users knows of none.
 */
const waiting = new Map<string, unknown[]>()

/** The next question of this kind is answered with the value, and nothing shows; undefined is a cancel. */
export function answerNext(kind: string, value: unknown): void {
  waiting.set(kind, [...(waiting.get(kind) ?? []), value])
}

/** The waiting answer of this kind in a box of its own, or nothing when the user is to be asked. */
export function takeAnswer<T>(kind: string): { value: T | undefined } | undefined {
  if (import.meta.env.MODE === 'production') return undefined
  const answers = waiting.get(kind)
  return answers?.length ? { value: answers.shift() as T | undefined } : undefined
}
