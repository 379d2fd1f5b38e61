import { readFileSync } from 'node:fs'

const fileName = 'licenses.md'
/** Licences of the icons and files in a build. Vite itself lists only those of modules. */
const otherLicencePaths = [
  '@tabler/icons/LICENSE',
  'pdfjs-dist/cmaps/LICENSE',
  'pdfjs-dist/standard_fonts/LICENSE_FOXIT',
  'pdfjs-dist/wasm/LICENSE_JBIG2',
  'pdfjs-dist/wasm/LICENSE_OPENJPEG',
  'pdfjs-dist/wasm/LICENSE_QCMS'
]
/** @param {string} path */
const licenceTextOf = path =>
  `\n## ${path}\n\n${readFileSync(new URL(`../node_modules/${path}`, import.meta.url), 'utf8')}`

/**
 * Adds the texts of licences to the build, as most licences require.
 * @returns {import('vite').Plugin}
 */
export const licenses = () => ({
  name: 'licenses',
  config: () => ({ build: { license: { fileName } } }),
  generateBundle: {
    order: 'post',
    handler(_, files) {
      const licenceFile = files[fileName]
      if (licenceFile?.type === 'asset') licenceFile.source += otherLicencePaths.map(licenceTextOf).join('')
    }
  }
})
