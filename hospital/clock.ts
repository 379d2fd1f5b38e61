/** The time of one hospital. It runs on from wherever a test has set it. */
export class Clock {
  private offset = 0

  now() {
    return new Date(Date.now() + this.offset)
  }

  set(time: Date | string | number) {
    this.offset = new Date(time).getTime() - Date.now()
  }

  step(milliseconds: number) {
    this.offset += milliseconds
  }
}
