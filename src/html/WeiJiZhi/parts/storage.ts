declare module '@/shell/storage' {
  interface Stored {
    weiJiZhiJYyq: number
    weiJiZhiJCyq: number
  }
}
