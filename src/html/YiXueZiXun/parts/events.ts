declare module '@/shell/events' {
  interface Events {
    /** The user's favourite articles have changed. */
    updateMedicalAdviceSc: undefined
  }
}
