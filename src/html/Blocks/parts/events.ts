declare module '@/shell/events' {
  interface Events {
    BlocksEdited: { name: 'note'; mess: string }
  }
}
