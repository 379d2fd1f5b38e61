import { crc32, deflateSync } from 'node:zlib'

const [WIDTH, HEIGHT, CELL] = [360, 520, 20]

/** A page of a nursing record as a grey PNG picture: a grid with a dot for each temperature. */
export function drawNursingSheet(temperatures: number[]): Buffer {
  const dots = temperatures.map((value, index) => ({ x: 12 + index * 12, y: (42 - value) * 3 * CELL }))
  const shadeAt = (x: number, y: number) =>
    dots.some(dot => Math.hypot(dot.x - x, dot.y - y) < 3.5) ? 30 : x % CELL && y % CELL ? 255 : 205
  // In a PNG, every line begins with its filter: 0 for none.
  const pixelLines = Array.from({ length: HEIGHT }, (_, y) => [
    0,
    ...Array.from({ length: WIDTH }, (_, x) => shadeAt(x, y))
  ])
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    createChunk('IHDR', Buffer.concat([toBytes(WIDTH), toBytes(HEIGHT), Buffer.from([8, 0, 0, 0, 0])])),
    createChunk('IDAT', deflateSync(Buffer.from(pixelLines.flat()))),
    createChunk('IEND', Buffer.alloc(0))
  ])
}

function toBytes(value: number) {
  const bytes = Buffer.alloc(4)
  bytes.writeUInt32BE(value)
  return bytes
}

function createChunk(type: string, data: Buffer) {
  const typeAndData = Buffer.concat([Buffer.from(type), data])
  return Buffer.concat([toBytes(data.length), typeAndData, toBytes(crc32(typeAndData))])
}
