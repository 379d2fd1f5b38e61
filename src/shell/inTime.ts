/** A file of the app that the line has lost may come late instead of failing: whoever waits for it hears so. */
export const inTime = <T>(file: Promise<T>): Promise<T> =>
  Promise.race([file, new Promise<never>((_, fail) => setTimeout(fail, 30_000, new Error('late')))])
