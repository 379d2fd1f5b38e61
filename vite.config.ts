import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vitest/config'
import { hospital } from './hospital/plugin.ts'
import packageFile from './package.json' with { type: 'json' }
import { areas } from './scripts/areas.mjs'
import { browserFlags, findBrowser } from './scripts/browser.mjs'
import { licenses } from './scripts/licenses.mjs'
import { checkedSettings } from './scripts/settings.mjs'

const address = { host: '127.0.0.1', port: Number(process.env.PORT || 8080), strictPort: true }

/** `npm test` waits long enough for a busy machine. Tests that are run by hand fail sooner. */
const patience = process.env.npm_lifecycle_event === 'test' ? 4 : 1

/** What the browser loads from packages, prepared before the first page instead of when one is first met. */
const libraries = [
  'vue',
  'vant',
  'vant/es/picker/style',
  'vant/es/date-picker/style',
  'vant/es/time-picker/style',
  'echarts/core',
  'echarts/charts',
  'echarts/components',
  'echarts/features',
  'echarts/renderers',
  'swiper/vue',
  'swiper/modules',
  'sortablejs',
  'sql.js',
  'dompurify',
  'qrcode',
  'cropperjs',
  'zxing-wasm/reader',
  'benz-amr-recorder',
  'sm-crypto-v2',
  '@noble/ciphers/aes.js',
  '@noble/hashes/legacy.js',
  '@noble/hashes/sha2.js',
  '@noble/hashes/utils.js'
]

/** Without the names, sizes and line breaks that nobody needs. */
const slimIcon = (name: string) =>
  readFileSync(createRequire(import.meta.url).resolve(`@tabler/icons/${name}.svg`), 'utf8')
    .replace(/\n\s*/g, ' ')
    .replace(/ (class|xmlns|width|height)="[^"]*"|<path stroke="none"[^>]*>/g, '')

/** Puts icons in the places of their names: each would be a request of its own. One that is missing stops the build. */
const inlineIcons: Plugin = {
  name: 'inline-icons',
  enforce: 'pre',
  transform: {
    filter: { id: /\/kit\/(icons|moreIcons)\.ts$/ },
    handler: code => ({
      code: code.replace(/'(\w+\/[\w-]+)'/g, (_, name) => JSON.stringify(slimIcon(name))),
      map: null
    })
  }
}

export default defineConfig({
  // Components have `setup` alone: without the rest of the options each is made sooner.
  plugins: [
    vue({ features: { optionsAPI: false } }),
    inlineIcons,
    checkedSettings(),
    areas(),
    licenses(),
    hospital()
  ],
  define: { __APP_VERSION__: JSON.stringify(packageFile.version) },
  optimizeDeps: { include: libraries, exclude: ['pdfjs-dist'] },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    // The oldest browsers, also told in README.md.
    target: ['chrome111', 'ios16.4'],
    // Asked for by a cipher library where there is no Web Crypto, which every browser has.
    rolldownOptions: {
      external: ['crypto'],
      output: {
        codeSplitting: {
          // An area needs these files besides its own, not one for every block.
          groups: [
            { name: 'start', tags: ['$initial'], priority: 3 },
            { name: 'swiper', test: /node_modules.swiper/, priority: 2 },
            { name: 'kit', test: /src.(kit|script|shell)./, minShareCount: 2, priority: 1 }
          ]
        }
      }
    },
    // The chart engine, loaded with the first chart.
    chunkSizeWarningLimit: 700
  },
  server: address,
  preview: address,
  test: {
    // A file's first test also fetches its pages, and a busy machine answers later.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    // Read here alone, not from a project.
    browser: { connectTimeout: 120_000 },
    expect: { poll: { timeout: 10_000 * patience } },
    reporters: ['default', './scripts/closingLine.mjs'],
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          environment: 'node',
          include: ['{src,hospital,test}/**/*.test.ts'],
          exclude: ['**/*.page.test.ts', 'test/built/**']
        }
      },
      {
        extends: true,
        // After the others: it keeps ten phones busy.
        test: {
          name: 'built',
          include: ['test/built/*.test.ts'],
          maxConcurrency: 10,
          sequence: { groupOrder: 1 }
        }
      },
      {
        extends: true,
        test: {
          name: 'page',
          include: ['{src,hospital,test}/**/*.page.test.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 375, height: 667 },
            // Several runs side by side each find a free port.
            api: { strictPort: false },
            provider: playwright({
              // Less than a test's time, so that a tap on what is missing says what it looked for.
              actionTimeout: 15_000 * patience,
              launchOptions: { executablePath: findBrowser(), args: browserFlags },
              contextOptions: { reducedMotion: 'reduce' }
            }),
            instances: [{ browser: 'chromium' }]
          }
        }
      }
    ]
  }
})
