/** Wraps a load so that only its newest call resolves. Older ones never do: nothing after their `await` runs. */
export function latestOnly<A extends unknown[], R>(load: (...args: A) => Promise<R>) {
  let newestCallNumber = 0
  return (...args: A) =>
    new Promise<R>((resolve, reject) => {
      const callNumber = ++newestCallNumber
      const ifNewest =
        <T>(resolveOrReject: (value: T) => void) =>
        (value: T) =>
          callNumber === newestCallNumber && resolveOrReject(value)
      load(...args).then(ifNewest(resolve), ifNewest(reject))
    })
}
