/**
 * Returns a function that calls `create` once for each owner and then keeps its result: the state of a feature in an
 * institution (`const remarksOf = memoize((_: Institution) => [] as Remark[])`), or what is derived from a patient.
 */
export function memoize<Owner extends object, T>(create: (owner: Owner) => T) {
  const results = new WeakMap<Owner, T>()
  return (owner: Owner) => {
    if (!results.has(owner)) results.set(owner, create(owner))
    return results.get(owner)!
  }
}

/** Like `memoize`, but for each pair of owners, such as an institution and a doctor. */
export function memoizePair<FirstOwner extends object, SecondOwner extends object, T>(
  create: (first: FirstOwner, second: SecondOwner) => T
) {
  const byFirstOwner = memoize((first: FirstOwner) => memoize((second: SecondOwner) => create(first, second)))
  return (first: FirstOwner, second: SecondOwner) => byFirstOwner(first)(second)
}
