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
