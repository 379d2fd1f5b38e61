declare module '@/shell/events' {
  interface Events {
    /** The number of items to sign (1) or signed (2). */
    UpdateYiDongQMList: { type: 1 | 2; count: number }
  }
}
