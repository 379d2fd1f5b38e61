/** The time stands above the first message, and above one that came more than some minutes after the one before. */
export const showsTime = (time: Date, before: Date | undefined, minutes: number) =>
  !before || time.getTime() - before.getTime() > minutes * 60_000
