declare module '@/shell/storage' {
  interface Stored {
    /** JSON text of a `ProfileCard`; '' after a sign-out. */
    YongHuGRXX: string
  }
}
