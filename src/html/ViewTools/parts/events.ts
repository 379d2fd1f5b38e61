declare module '@/shell/events' {
  interface EventPayloads {
    /** Path of the picture of an identity card, clipped or whole. */
    postCard: { picurl: string }
  }
}
