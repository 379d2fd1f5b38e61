/** Whether the time stands above a message: the first, or one more than `minutes` after the previous message. */
export const showsTime = (time: Date, previousTime: Date | undefined, minutes: number) =>
  !previousTime || time.getTime() - previousTime.getTime() > minutes * 60_000
