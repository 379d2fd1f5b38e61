declare module '@/shell/storage' {
  interface StoredValues {
    /** Number of the campus whose business data are shown. */
    YiYuanID: number
    /** Position of the tab chosen in the business data. No page reads it. */
    YeWu: number
  }
}
