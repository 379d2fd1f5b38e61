declare module '@/shell/events' {
  interface Events {
    /** The user's favourite cases have changed. */
    updateMedicalRecordsSc: undefined
  }
}
