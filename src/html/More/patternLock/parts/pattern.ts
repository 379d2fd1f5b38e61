import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { toUtf8 } from '@/shell/text'

const MIN_LENGTH = 6

/** The phone stores only this digest of a pattern. */
export const digestOf = (pattern: string) => bytesToHex(sha1(toUtf8(pattern)))

export interface Tip {
  text: string
  isError?: boolean
}
export const errorTip = (text: string): Tip => ({ text, isError: true })

/** Returns a function to call with each drawing. The first valid drawing is the new pattern once it is repeated. */
export function createPatternEntry() {
  let firstPattern = ''
  return (pattern: string): Tip & { isDone?: boolean } => {
    if (pattern.length < MIN_LENGTH) return errorTip(`手势密码不能小于${MIN_LENGTH}位。`)
    if (firstPattern) {
      return pattern === firstPattern
        ? { text: '手势密码设置成功。', isDone: true }
        : errorTip('与上一次绘制不一致，请重新绘制。')
    }
    firstPattern = pattern
    return { text: '请再次绘制手势密码。' }
  }
}

export type Position = readonly [x: number, y: number]

/** Centres of the points "1" to "9", row by row; a row is 3 wide. */
export const pointCentres: Position[] = Array.from({ length: 9 }, (_, index) => [
  (index % 3) + 0.5,
  Math.floor(index / 3) + 0.5
])

const TOUCH_RADIUS = 0.32

/** The points that a finger touches between two positions, in order. */
export function pointNumbersBetween([fromX, fromY]: Position, [toX, toY]: Position): string {
  const [distanceX, distanceY] = [toX - fromX, toY - fromY]
  const squaredLength = distanceX * distanceX + distanceY * distanceY
  return pointCentres
    .map(([pointX, pointY], index) => {
      const fractionOfWay = squaredLength
        ? Math.min(
            1,
            Math.max(0, ((pointX - fromX) * distanceX + (pointY - fromY) * distanceY) / squaredLength)
          )
        : 0
      return {
        pointNumber: index + 1,
        fractionOfWay,
        distance: Math.hypot(
          fromX + distanceX * fractionOfWay - pointX,
          fromY + distanceY * fractionOfWay - pointY
        )
      }
    })
    .filter(({ distance }) => distance < TOUCH_RADIUS)
    .sort((a, b) => a.fractionOfWay - b.fractionOfWay)
    .map(({ pointNumber }) => pointNumber)
    .join('')
}
