/**
 * Answers that a test gives in advance for pickers, camera, scanner and the like, oldest first for each kind. A
 * build for users ignores them.
 */
const answersByKind = new Map<string, unknown[]>()

/** Answers the next question of this kind, which then isn't shown. Undefined stands for a cancel. */
export function answerNext(kind: string, value: unknown): void {
  answersByKind.set(kind, [...(answersByKind.get(kind) ?? []), value])
}

/** The next answer of this kind as `{ value }`; undefined when the user is to be asked. */
export function takeTestAnswer<T>(kind: string): { value: T | undefined } | undefined {
  if (import.meta.env.MODE === 'production') return undefined
  const answers = answersByKind.get(kind)
  return answers?.length ? { value: answers.shift() as T | undefined } : undefined
}
