/** Random values that are the same on every run. Each name has its own sequence. */
export class Random {
  private state: number

  constructor(name: string) {
    let hash = 2166136261
    for (const char of name) hash = Math.imul(hash ^ char.codePointAt(0)!, 16777619)
    this.state = hash
  }

  /** From 0 up to 1. */
  next() {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  between(low: number, high: number) {
    return low + this.next() * (high - low)
  }

  /** A whole number, both bounds included. */
  integer(low: number, high: number) {
    return Math.floor(this.between(low, high + 1))
  }

  chance(probability: number) {
    return this.next() < probability
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)]
  }

  digits(count: number) {
    return Array.from({ length: count }, () => this.integer(0, 9)).join('')
  }
}
