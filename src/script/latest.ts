/** Wraps a load so that only its newest call resolves. Older ones never do: nothing after their `await` runs. */
export function latest<A extends unknown[], R>(load: (...args: A) => Promise<R>) {
  let newest = 0
  return (...args: A) =>
    new Promise<R>((resolve, reject) => {
      const number = ++newest
      const ifNewest =
        <T>(settle: (value: T) => void) =>
        (value: T) =>
          number === newest && settle(value)
      load(...args).then(ifNewest(resolve), ifNewest(reject))
    })
}
