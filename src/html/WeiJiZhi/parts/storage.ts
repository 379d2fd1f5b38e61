declare module '@/shell/storage' {
  interface StoredValues {
    weiJiZhiJYyq: number
    weiJiZhiJCyq: number
  }
}
