/** A line of text on an A4 page; `x` and `y` in points from the top left corner. */
export interface PrintedLine {
  text: string
  size: number
  x: number
  y: number
}

export const a4Size = { width: 595, height: 842 }

const toHex = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')

/** A PDF of these pages, in the Chinese font that every reader has. */
export function toPdf(pages: PrintedLine[][]): string {
  const pageObjectNumbers = pages.map((_, index) => 6 + 2 * index)
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Count ${pages.length}/Kids[${pageObjectNumbers.map(number => `${number} 0 R`).join(' ')}]>>`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[4 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/FontDescriptor 5 0 R/W[1 95 550]' +
      '/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[0 -200 1000 900]/ItalicAngle 0' +
      '/Ascent 880/Descent -120/CapHeight 880/StemV 90>>',
    ...pages.flatMap((lines, index) => {
      const drawingCommands = lines
        .map(({ text, size, x, y }) => `BT /F ${size} Tf ${x} ${a4Size.height - y} Td <${toHex(text)}> Tj ET`)
        .join('\n')
      return [
        `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${a4Size.width} ${a4Size.height}]` +
          `/Resources<</Font<</F 3 0 R>>>>/Contents ${pageObjectNumbers[index] + 1} 0 R>>`,
        `<</Length ${drawingCommands.length}>>\nstream\n${drawingCommands}\nendstream`
      ]
    })
  ]

  let pdfText = '%PDF-1.4\n'
  let referenceTable = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  for (const [index, content] of objects.entries()) {
    referenceTable += `${String(pdfText.length).padStart(10, '0')} 00000 n \n`
    pdfText += `${index + 1} 0 obj\n${content}\nendobj\n`
  }
  return `${pdfText}${referenceTable}trailer\n<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${pdfText.length}\n%%EOF\n`
}
