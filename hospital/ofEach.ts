/**
 * Something that every owner has for itself, made when it is first asked for: the state of a feature in each
 * institution (`const remarks = ofEach((_: Institution) => [] as Remark[])`), or what follows from a patient.
 */
export function ofEach<Owner extends object, T>(make: (owner: Owner) => T) {
  const made = new WeakMap<Owner, T>()
  return (owner: Owner) => {
    if (!made.has(owner)) made.set(owner, make(owner))
    return made.get(owner)!
  }
}

/** The same for every two, as a doctor in an institution. */
export function ofBoth<One extends object, Other extends object, T>(make: (one: One, other: Other) => T) {
  const ofOne = ofEach((one: One) => ofEach((other: Other) => make(one, other)))
  return (one: One, other: Other) => ofOne(one)(other)
}
