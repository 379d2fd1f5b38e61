/** Whether the time stands above a message: the first, or one more than `minutes` after the previous message. */
export const showsTime = (time: Date, before: Date | undefined, minutes: number) =>
  !before || time.getTime() - before.getTime() > minutes * 60_000
