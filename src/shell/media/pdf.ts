export interface PdfPage {
  /** Height divided by width. */
  ratio: number
  draw(canvas: HTMLCanvasElement, width: number): Promise<void>
}

/** Addresses of the PDF library's worker, and of its files for scans and for documents without their own fonts. */
const parts = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/legacy/build/pdf.worker.min.mjs',
    '/node_modules/pdfjs-dist/cmaps/*GB*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/Foxit{Symbol,Dingbats}.pfb',
    '/node_modules/pdfjs-dist/wasm/*.wasm'
  ],
  { query: '?url&no-inline', import: 'default', eager: true }
)

const addressOf = (file: string) =>
  Object.entries(parts).find(([path]) => path.endsWith(`/${file}`))?.[1] ?? ''

class Parts {
  async fetch({ name, filename = `${name}.bcmap` }: { name?: string; filename?: string }) {
    const answer = await fetch(addressOf(filename))
    const bytes = new Uint8Array(await answer.arrayBuffer())
    return name ? { cMapData: bytes, isCompressed: true } : bytes
  }
}

export async function openPdf(file: Blob): Promise<{ pages: PdfPage[]; close(): void }> {
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  GlobalWorkerOptions.workerSrc = addressOf('pdf.worker.min.mjs')
  const loading = getDocument({
    data: await file.arrayBuffer(),
    CMapReaderFactory: Parts,
    StandardFontDataFactory: Parts,
    WasmFactory: Parts,
    isEvalSupported: false
  })
  const document = await loading.promise
  const pages = Array.from({ length: document.numPages }, async (_, i): Promise<PdfPage> => {
    const page = await document.getPage(i + 1)
    const { width, height } = page.getViewport({ scale: 1 })
    return {
      ratio: height / width,
      async draw(canvas, points) {
        const viewport = page.getViewport({ scale: points / width })
        Object.assign(canvas, { width: viewport.width, height: viewport.height })
        await page.render({ canvas, viewport }).promise
      }
    }
  })
  return { pages: await Promise.all(pages), close: () => void loading.destroy() }
}
