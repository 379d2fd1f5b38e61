import type { Loose } from '@/script/loose'

declare module '@/shell/events' {
  interface Events {
    // The user's opinion in a consultation
    opinionTyped: { opinion: string }
    opinionSaved: { opinion: string }

    refreshKangShengSSPList: undefined
    antibioticDecided: { ShenQingDID: Loose }
  }
}
