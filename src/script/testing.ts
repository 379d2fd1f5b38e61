/** A record in which each field holds its own name, so that a copy shows which ones were swapped or forgotten. */
export const fieldsAsValues = <T = any>(...fields: string[]) =>
  Object.fromEntries(fields.map(field => [field, field])) as T
