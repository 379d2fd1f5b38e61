import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { utf8 } from '@/shell/text'

const SHORTEST = 6

/** The phone stores only this digest of a pattern. */
export const patternDigest = (pattern: string) => bytesToHex(sha1(utf8(pattern)))

export interface Tip {
  text: string
  isFault?: boolean
}
export const fault = (text: string): Tip => ({ text, isFault: true })

/** Returns a function to call with each drawing. The first valid drawing is the new pattern once it is repeated. */
export function newPattern() {
  let first = ''
  return (pattern: string): Tip & { isDone?: boolean } => {
    if (pattern.length < SHORTEST) return fault(`手势密码不能小于${SHORTEST}位。`)
    if (first) {
      return pattern === first
        ? { text: '手势密码设置成功。', isDone: true }
        : fault('与上一次绘制不一致，请重新绘制。')
    }
    first = pattern
    return { text: '请再次绘制手势密码。' }
  }
}

export type Place = readonly [x: number, y: number]

/** Centres of the points "1" to "9", row by row; a row is 3 wide. */
export const places: Place[] = Array.from({ length: 9 }, (_, index) => [
  (index % 3) + 0.5,
  Math.floor(index / 3) + 0.5
])

const REACH = 0.32

/** The points that a finger touches between two positions, in order. */
export function pointsOnWay([x, y]: Place, [toX, toY]: Place): string {
  const [dx, dy] = [toX - x, toY - y]
  const length = dx * dx + dy * dy
  return places
    .map(([px, py], index) => {
      const share = length ? Math.min(1, Math.max(0, ((px - x) * dx + (py - y) * dy) / length)) : 0
      return { name: index + 1, share, distance: Math.hypot(x + dx * share - px, y + dy * share - py) }
    })
    .filter(({ distance }) => distance < REACH)
    .sort((a, b) => a.share - b.share)
    .map(({ name }) => name)
    .join('')
}
