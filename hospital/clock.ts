/** The clock of one hospital. It goes on running from the time that a test sets. */
export class Clock {
  private offset = 0

  now() {
    return new Date(Date.now() + this.offset)
  }

  set(time: Date | string | number) {
    this.offset = new Date(time).getTime() - Date.now()
  }

  advance(milliseconds: number) {
    this.offset += milliseconds
  }
}
