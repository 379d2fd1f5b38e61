declare module '@/shell/events' {
  interface EventPayloads {
    filterContacts: { str: string }
  }
}
