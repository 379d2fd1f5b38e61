export interface PdfPage {
  /** Height divided by width. */
  heightRatio: number
  draw(canvas: HTMLCanvasElement, width: number): Promise<void>
}

/** Addresses of the PDF library's worker, and of its files for scans and for documents without their own fonts. */
const libraryFileAddresses = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/legacy/build/pdf.worker.min.mjs',
    '/node_modules/pdfjs-dist/cmaps/*GB*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/Foxit{Symbol,Dingbats}.pfb',
    '/node_modules/pdfjs-dist/wasm/*.wasm'
  ],
  { query: '?url&no-inline', import: 'default', eager: true }
)

const addressOf = (fileName: string) =>
  Object.entries(libraryFileAddresses).find(([path]) => path.endsWith(`/${fileName}`))?.[1] ?? ''

class LibraryFileLoader {
  async fetch({ name, filename = `${name}.bcmap` }: { name?: string; filename?: string }) {
    const answer = await fetch(addressOf(filename))
    const bytes = new Uint8Array(await answer.arrayBuffer())
    return name ? { cMapData: bytes, isCompressed: true } : bytes
  }
}

export async function openPdf(file: Blob): Promise<{ pages: PdfPage[]; close(): void }> {
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  GlobalWorkerOptions.workerSrc = addressOf('pdf.worker.min.mjs')
  const loadingTask = getDocument({
    data: await file.arrayBuffer(),
    CMapReaderFactory: LibraryFileLoader,
    StandardFontDataFactory: LibraryFileLoader,
    WasmFactory: LibraryFileLoader,
    isEvalSupported: false
  })
  const pdf = await loadingTask.promise
  const loadingPages = Array.from({ length: pdf.numPages }, async (_, pageIndex): Promise<PdfPage> => {
    const page = await pdf.getPage(pageIndex + 1)
    const { width, height } = page.getViewport({ scale: 1 })
    return {
      heightRatio: height / width,
      async draw(canvas, drawnWidth) {
        const viewport = page.getViewport({ scale: drawnWidth / width })
        Object.assign(canvas, { width: viewport.width, height: viewport.height })
        await page.render({ canvas, viewport }).promise
      }
    }
  })
  return { pages: await Promise.all(loadingPages), close: () => void loadingTask.destroy() }
}
