declare module '@/shell/events' {
  interface EventPayloads {
    /** How many items are to be signed (`type` 1) or have been signed (2). */
    UpdateYiDongQMList: { type: 1 | 2; count: number }
  }
}
