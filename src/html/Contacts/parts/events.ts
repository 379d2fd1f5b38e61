declare module '@/shell/events' {
  interface Events {
    filterContacts: { str: string }
  }
}
