declare module '@/shell/events' {
  interface EventPayloads {
    BlocksEdited: { name: 'note'; mess: string }
  }
}
