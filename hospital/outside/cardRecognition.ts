import type { RecognisedCard } from '../../src/script/rows/registry'
import type { OutsideService } from '../outside'

/** The text on `files/id-card.svg`. */
const sampleCard: RecognisedCard = {
  type: '第二代身份证',
  name: '禾秀兰',
  sex: '女',
  id_number: '990101195806120348',
  address: '云溪市槐荫路18号302室'
}

/** Reads no text: any JPEG with the proportions of a card counts as the sample card. */
const icr: OutsideService = async request => {
  const picture = (await request.formData().catch(() => undefined))?.get('upfile')
  if (!(picture instanceof Blob)) return new Response('upfile is missing', { status: 400 })
  const isCard = Math.abs(aspectRatioOf(Buffer.from(await picture.arrayBuffer())) - 856 / 540) < 0.03
  return new Response(gb2312(JSON.stringify(isCard ? sampleCard : { type: '未知类型' })), {
    headers: { 'content-type': 'application/json; charset=gb2312' }
  })
}

/** Width divided by height, from the JPEG's frame header; 0 for another kind of file. */
function aspectRatioOf(jpeg: Buffer) {
  for (let at = 2; at + 9 <= jpeg.length && jpeg[at] === 0xff; at += 2 + jpeg.readUInt16BE(at + 2))
    if (jpeg[at + 1] >= 0xc0 && jpeg[at + 1] <= 0xc2)
      return jpeg.readUInt16BE(at + 7) / jpeg.readUInt16BE(at + 5)
  return 0
}

/** Node.js can only decode GB2312, so this finds the codes by decoding them all. */
function gb2312(text: string) {
  const decoder = new TextDecoder('gb2312')
  const pairs = Array.from({ length: 94 * 94 }, (_, n) => [0xa1 + Math.floor(n / 94), 0xa1 + (n % 94)])
  const codes = new Map(pairs.map(pair => [decoder.decode(Uint8Array.from(pair)), pair]))
  return Uint8Array.from([...text].flatMap(char => codes.get(char) ?? char.charCodeAt(0)))
}

export default { icr }
