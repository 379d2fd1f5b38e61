declare module '@/shell/events' {
  interface Events {
    /** Path of the clipped picture of an identity card. */
    postCard: { picurl: string }
  }
}
