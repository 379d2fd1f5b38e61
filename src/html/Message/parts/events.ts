import type { ServiceValue } from '@/script/serviceValue'

declare module '@/shell/events' {
  interface EventPayloads {
    // The user's opinion in a consultation
    opinionTyped: { opinion: string }
    opinionSaved: { opinion: string }

    refreshKangShengSSPList: undefined
    antibioticDecided: { ShenQingDID: ServiceValue }
  }
}
