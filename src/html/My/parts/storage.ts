declare module '@/shell/storage' {
  interface StoredValues {
    /** JSON text of a `ProfileCard`; '' after a sign-out. */
    YongHuGRXX: string
  }
}
