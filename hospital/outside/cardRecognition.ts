import type { RecognisedCard } from '../../src/script/rows/registry'
import type { ExternalService } from '../outside'

/** The text on `files/id-card.svg`. */
const sampleCard: RecognisedCard = {
  type: '第二代身份证',
  name: '禾秀兰',
  sex: '女',
  id_number: '990101195806120348',
  address: '云溪市槐荫路18号302室'
}

/** Reads no text: any JPEG with the proportions of a card counts as the sample card. */
const recogniseCard: ExternalService = async request => {
  const picture = (await request.formData().catch(() => undefined))?.get('upfile')
  if (!(picture instanceof Blob)) return new Response('upfile is missing', { status: 400 })
  const isCardShaped = Math.abs(aspectRatioOf(Buffer.from(await picture.arrayBuffer())) - 856 / 540) < 0.03
  return new Response(encodeGb2312(JSON.stringify(isCardShaped ? sampleCard : { type: '未知类型' })), {
    headers: { 'content-type': 'application/json; charset=gb2312' }
  })
}

/** Width divided by height, from the JPEG's frame header; 0 for another kind of file. */
function aspectRatioOf(jpeg: Buffer) {
  for (
    let offset = 2;
    offset + 9 <= jpeg.length && jpeg[offset] === 0xff;
    offset += 2 + jpeg.readUInt16BE(offset + 2)
  )
    if (jpeg[offset + 1] >= 0xc0 && jpeg[offset + 1] <= 0xc2)
      return jpeg.readUInt16BE(offset + 7) / jpeg.readUInt16BE(offset + 5)
  return 0
}

/** Node.js can only decode GB2312, so this finds the codes by decoding them all. */
function encodeGb2312(text: string) {
  const decoder = new TextDecoder('gb2312')
  const bytePairs = Array.from({ length: 94 * 94 }, (_, index) => [
    0xa1 + Math.floor(index / 94),
    0xa1 + (index % 94)
  ])
  const bytesByCharacter = new Map(bytePairs.map(pair => [decoder.decode(Uint8Array.from(pair)), pair]))
  return Uint8Array.from([...text].flatMap(char => bytesByCharacter.get(char) ?? char.charCodeAt(0)))
}

export default { icr: recogniseCard }
