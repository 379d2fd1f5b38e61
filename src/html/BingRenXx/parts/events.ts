import type { ServiceValue } from '@/script/serviceValue'

declare module '@/shell/events' {
  interface EventPayloads {
    /** No page sends it. */
    ChangePatientNumber: { number: ServiceValue }
  }
}
