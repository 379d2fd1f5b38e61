import type { ServiceValue } from '@/script/serviceValue'

declare module '@/shell/events' {
  interface EventPayloads {
    // The registration
    SeacherJiGou: { key: string }
    chooseJiGou: { id: string; title: string }

    // Its review
    SearchRegisterCheck: { keywords: string }
    registrationReviewed: { YongHuID: ServiceValue }
    UpdateUnRegisterCkeckNum: { count: ServiceValue }
    UpdateRegisterCkeckNum: { count: ServiceValue }
  }
}
