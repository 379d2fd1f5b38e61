/** Rejects after half a minute: a file whose request was lost may stay pending for long instead of failing. */
export const withTimeout = <T>(pendingWork: Promise<T>): Promise<T> =>
  Promise.race([pendingWork, new Promise<never>((_, fail) => setTimeout(fail, 30_000, new Error('late')))])
