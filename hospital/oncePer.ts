/**
 * Returns a function that calls `make` once for each owner and then keeps its result: the state of a feature in an
 * institution (`const remarks = oncePer((_: Institution) => [] as Remark[])`), or what is derived from a patient.
 */
export function oncePer<Owner extends object, T>(make: (owner: Owner) => T) {
  const made = new WeakMap<Owner, T>()
  return (owner: Owner) => {
    if (!made.has(owner)) made.set(owner, make(owner))
    return made.get(owner)!
  }
}

/** Like `oncePer`, but for each pair of owners, such as an institution and a doctor. */
export function oncePerPair<One extends object, Other extends object, T>(
  make: (one: One, other: Other) => T
) {
  const ofOne = oncePer((one: One) => oncePer((other: Other) => make(one, other)))
  return (one: One, other: Other) => ofOne(one)(other)
}
