/** A record whose fields hold their own names: in a copy of it, one that was swapped or forgotten shows. */
export const ownNames = <T = any>(...fields: string[]) =>
  Object.fromEntries(fields.map(field => [field, field])) as T
