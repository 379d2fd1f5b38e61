declare module '@/shell/events' {
  interface EventPayloads {
    /** The user's favourite articles have changed. */
    updateMedicalAdviceSc: undefined
  }
}
