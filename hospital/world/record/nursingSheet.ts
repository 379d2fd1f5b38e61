import { crc32, deflateSync } from 'node:zlib'

const [WIDTH, HEIGHT, CELL] = [360, 520, 20]

/** A page of a nursing record as a grey PNG picture: a grid with a dot for each temperature. */
export function sheetPicture(temperatures: number[]): Buffer {
  const dots = temperatures.map((value, index) => ({ x: 12 + index * 12, y: (42 - value) * 3 * CELL }))
  const shade = (x: number, y: number) =>
    dots.some(dot => Math.hypot(dot.x - x, dot.y - y) < 3.5) ? 30 : x % CELL && y % CELL ? 255 : 205
  // In a PNG, every line begins with its filter: 0 for none.
  const lines = Array.from({ length: HEIGHT }, (_, y) => [
    0,
    ...Array.from({ length: WIDTH }, (_, x) => shade(x, y))
  ])
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', Buffer.concat([number(WIDTH), number(HEIGHT), Buffer.from([8, 0, 0, 0, 0])])),
    chunk('IDAT', deflateSync(Buffer.from(lines.flat()))),
    chunk('IEND', Buffer.alloc(0))
  ])
}

function number(value: number) {
  const bytes = Buffer.alloc(4)
  bytes.writeUInt32BE(value)
  return bytes
}

function chunk(type: string, data: Buffer) {
  const named = Buffer.concat([Buffer.from(type), data])
  return Buffer.concat([number(data.length), named, number(crc32(named))])
}
