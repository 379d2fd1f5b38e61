import { asText, type ServiceValue } from '@/script/serviceValue'

/**
 * The parameters of a list about one person. null, which requests nothing, when no field says who it is: a service
 * may answer such a request with everybody's rows, or with the rows of all people without a number.
 */
export const personParams = (identity: Record<string, ServiceValue>, otherParams?: object) =>
  Object.values(identity).some(value => asText(value).trim()) ? { ...otherParams, ...identity } : null
