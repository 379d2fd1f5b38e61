import { asText, type Loose } from '@/script/loose'

/**
 * What a list asks about one person. null, which asks nothing, when no field says who it is: a service may answer that
 * with everybody's rows, or with those of others who have no number either.
 */
export const ofPerson = (identity: Record<string, Loose>, more?: object) =>
  Object.values(identity).some(value => asText(value).trim()) ? { ...more, ...identity } : null
