import type { ExternalService } from '../outside'

const drawCard = (content: string) =>
  `<rect x="20" y="20" width="300" height="180" rx="14" fill="#e4f0f8"/>${content}`
const drawTextLines = (x: number, ...lineTops: number[]) =>
  lineTops.map(y => `<rect x="${x}" y="${y}" width="140" height="10" rx="5" fill="#a9bfd0"/>`).join('')
const personShape =
  '<circle cx="0" cy="0" r="22" fill="#8aa4b8"/><path d="M-38 66a38 40 0 0 1 76 0z" fill="#8aa4b8"/>'
const cardFront = drawCard(
  `${drawTextLines(44, 54, 84, 114, 164)}<g transform="translate(256 76)">${personShape}</g>`
)

const photos: Record<string, string> = {
  'IDCard/front.svg': cardFront,
  'IDCard/back.svg': drawCard(
    `<text x="170" y="90" font-size="28" text-anchor="middle" fill="#52687a">居民身份证 样张</text>${drawTextLines(100, 130, 160)}`
  ),
  'IDCard/held.svg': `<g transform="translate(130 76) scale(2.2)">${personShape}</g><g transform="translate(170 110) scale(.45)">${cardFront}</g>`
}

/** The server with the photos that patients have uploaded. */
const serveIdentityPhoto: ExternalService = (_request, _hospital, pathSegments) => {
  const photo = photos[pathSegments.join('/')]
  if (!photo) return new Response('No such picture', { status: 404 })
  const sizeAttributes = 'width="340" height="220"'
  return new Response(
    `<svg xmlns="http://www.w3.org/2000/svg" ${sizeAttributes} viewBox="0 0 340 220"><rect ${sizeAttributes} fill="#cfc6b8"/>${photo}</svg>`,
    { headers: { 'content-type': 'image/svg+xml' } }
  )
}

export default { Inquiry: serveIdentityPhoto }
