declare module '@/shell/events' {
  interface EventPayloads {
    /** The user's favourite cases have changed. */
    updateMedicalRecordsSc: undefined
  }
}
