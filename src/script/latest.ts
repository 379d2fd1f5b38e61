/** A load of which only the newest counts: what waits for an older one never goes on. */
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
