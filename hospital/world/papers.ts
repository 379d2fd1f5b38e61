import type { Hospital } from '../hospital'
import { memoize } from '../memoize'
import { a4Size, toPdf, type PrintedLine } from '../pdf'
import type { Context } from '../service'

/** The text of a sample document. */
export interface Paper {
  title: string
  paragraphs: string[]
}

type FileContext = Pick<Context, 'hospital' | 'addressOf'>

/** The documents whose pages the service can draw, by their path. */
const drawablePapers = memoize((_: Hospital) => new Map<string, Paper>())

function storeFile({ hospital, addressOf }: FileContext, path: string, type: string, content: string) {
  hospital.files.set(`files/${path}`, { type, bytes: new TextEncoder().encode(content) })
  return addressOf(`files/${path}`)
}

/** Makes the file of a paper at a path such as "0020/mail/a1b2.pdf" (or ".txt") and returns its address. */
export function createPaperFile(context: FileContext, path: string, paper: Paper): string {
  if (path.endsWith('.txt'))
    return storeFile(
      context,
      path,
      'text/plain; charset=utf-8',
      [paper.title, ...paper.paragraphs].join('\n\n')
    )
  drawablePapers(context.hospital).set(path, paper)
  return storeFile(context, path, 'application/pdf', toPdf(toPages(paper)))
}

/** A picture of each page of a document, which is found by its address or the end of it. */
export function drawPagePictures(context: FileContext, requestedAddress: unknown): { TuPianDZ: string }[] {
  const requestedPath = `/${requestedAddress}`
  const drawableEntry = [...drawablePapers(context.hospital)].find(
    ([path]) => `/${path}`.endsWith(requestedPath) || requestedPath.endsWith(`/${path}`)
  )
  if (!drawableEntry) return []
  const [path, paper] = drawableEntry
  return toPages(paper).map((lines, index) => ({
    TuPianDZ: storeFile(context, `${path}.${index + 1}.svg`, 'image/svg+xml', toSvg(lines))
  }))
}

const LINES_PER_PAGE = 18

function toPages({ title, paragraphs }: Paper): PrintedLine[][] {
  const size = Math.min(26, Math.floor(500 / title.length))
  const heading = { text: title, size, x: (a4Size.width - size * title.length) / 2, y: 90 }
  const lines = paragraphs.flatMap(paragraph => paragraph.match(/.{1,24}[，。；、：]?/gu) ?? [''])
  return Array.from({ length: Math.ceil(lines.length / LINES_PER_PAGE) || 1 }, (_, pageIndex) => [
    ...(pageIndex ? [] : [heading]),
    ...lines
      .slice(pageIndex * LINES_PER_PAGE, (pageIndex + 1) * LINES_PER_PAGE)
      .map((text, lineIndex) => ({ text, size: 19, x: 64, y: 150 + 35 * lineIndex })),
    { text: `- ${pageIndex + 1} -`, size: 14, x: 280, y: 800 }
  ])
}

function toSvg(lines: PrintedLine[]) {
  const escapeXml = (text: string) => text.replace(/[<&]/g, character => `&#${character.charCodeAt(0)};`)
  const texts = lines.map(
    ({ text, size, x, y }) => `<text x="${x}" y="${y}" font-size="${size}">${escapeXml(text)}</text>`
  )
  const sizeAttributes = `width="${a4Size.width}" height="${a4Size.height}"`
  return `<svg xmlns="http://www.w3.org/2000/svg" ${sizeAttributes} viewBox="0 0 ${a4Size.width} ${a4Size.height}"><rect ${sizeAttributes} fill="#fff"/>${texts.join('')}</svg>`
}
