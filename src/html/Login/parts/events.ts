import type { Loose } from '@/script/loose'

declare module '@/shell/events' {
  interface Events {
    // The registration
    SeacherJiGou: { key: string }
    chooseJiGou: { id: string; title: string }

    // Its review
    SearchRegisterCheck: { keywords: string }
    registrationReviewed: { YongHuID: Loose }
    UpdateUnRegisterCkeckNum: { count: Loose }
    UpdateRegisterCkeckNum: { count: Loose }
  }
}
