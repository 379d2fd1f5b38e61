import type { Hospital } from '../hospital'
import { oncePer } from '../oncePer'
import { a4, pdfOf, type PrintedLine } from '../pdf'
import type { Context } from '../service'

/** The text of a sample document. */
export interface Paper {
  title: string
  paragraphs: string[]
}

type Store = Pick<Context, 'hospital' | 'address'>

/** The documents whose pages the service can draw, by their path. */
const drawable = oncePer((_: Hospital) => new Map<string, Paper>())

function keep({ hospital, address }: Store, path: string, type: string, content: string) {
  hospital.files.set(`files/${path}`, { type, bytes: new TextEncoder().encode(content) })
  return address(`files/${path}`)
}

/** Makes the file of a paper at a path such as "0020/mail/a1b2.pdf" (or ".txt") and returns its address. */
export function attachFile(store: Store, path: string, paper: Paper): string {
  if (path.endsWith('.txt'))
    return keep(store, path, 'text/plain; charset=utf-8', [paper.title, ...paper.paragraphs].join('\n\n'))
  drawable(store.hospital).set(path, paper)
  return keep(store, path, 'application/pdf', pdfOf(print(paper)))
}

/** A picture of each page of a document, which is found by its address or the end of it. */
export function pagePictures(store: Store, name: unknown): { TuPianDZ: string }[] {
  const requestedPath = `/${name}`
  const found = [...drawable(store.hospital)].find(
    ([path]) => `/${path}`.endsWith(requestedPath) || requestedPath.endsWith(`/${path}`)
  )
  if (!found) return []
  const [path, paper] = found
  return print(paper).map((lines, index) => ({
    TuPianDZ: keep(store, `${path}.${index + 1}.svg`, 'image/svg+xml', pictureOf(lines))
  }))
}

const LINES_A_PAGE = 18

function print({ title, paragraphs }: Paper): PrintedLine[][] {
  const size = Math.min(26, Math.floor(500 / title.length))
  const heading = { text: title, size, x: (a4.width - size * title.length) / 2, y: 90 }
  const lines = paragraphs.flatMap(paragraph => paragraph.match(/.{1,24}[，。；、：]?/gu) ?? [''])
  return Array.from({ length: Math.ceil(lines.length / LINES_A_PAGE) || 1 }, (_, page) => [
    ...(page ? [] : [heading]),
    ...lines
      .slice(page * LINES_A_PAGE, (page + 1) * LINES_A_PAGE)
      .map((text, line) => ({ text, size: 19, x: 64, y: 150 + 35 * line })),
    { text: `- ${page + 1} -`, size: 14, x: 280, y: 800 }
  ])
}

function pictureOf(lines: PrintedLine[]) {
  const escape = (text: string) => text.replace(/[<&]/g, sign => `&#${sign.charCodeAt(0)};`)
  const texts = lines.map(
    ({ text, size, x, y }) => `<text x="${x}" y="${y}" font-size="${size}">${escape(text)}</text>`
  )
  const frame = `width="${a4.width}" height="${a4.height}"`
  return `<svg xmlns="http://www.w3.org/2000/svg" ${frame} viewBox="0 0 ${a4.width} ${a4.height}"><rect ${frame} fill="#fff"/>${texts.join('')}</svg>`
}
