import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vitest/config'
import { localHospital } from './hospital/plugin.ts'
import packageFile from './package.json' with { type: 'json' }
import { areasPlugin } from './scripts/areas.mjs'
import { browserFlags, findBrowser } from './scripts/browser.mjs'
import { licenses } from './scripts/licenses.mjs'
import { settingsCheckPlugin } from './scripts/settings.mjs'

const serverOptions = { host: '127.0.0.1', port: Number(process.env.PORT || 8080), strictPort: true }

/** Factor for time limits: `npm test` allows for a busy machine, tests that are run by hand fail sooner. */
const timeoutFactor = process.env.npm_lifecycle_event === 'test' ? 4 : 1

/** Packages that the development server prepares as it starts, not when a page first imports them. */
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

/** An icon's SVG, without the names, sizes and line breaks that the app doesn't need. */
const slimIcon = (name: string) =>
  readFileSync(createRequire(import.meta.url).resolve(`@tabler/icons/${name}.svg`), 'utf8')
    .replace(/\n\s*/g, ' ')
    .replace(/ (class|xmlns|width|height)="[^"]*"|<path stroke="none"[^>]*>/g, '')

/** Replaces icons' names by their SVG, since each file would be one more request. A missing icon stops the build. */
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
  // All components use `setup`: without Vue's options API they are created faster.
  plugins: [
    vue({ features: { optionsAPI: false } }),
    inlineIcons,
    settingsCheckPlugin(),
    areasPlugin(),
    licenses(),
    localHospital()
  ],
  define: { __APP_VERSION__: JSON.stringify(packageFile.version) },
  optimizeDeps: { include: libraries, exclude: ['pdfjs-dist'] },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    // The oldest supported browsers, which README.md names too.
    target: ['chrome111', 'ios16.4'],
    // A cipher library imports `crypto` only where there is no Web Crypto, which every browser has.
    rolldownOptions: {
      external: ['crypto'],
      output: {
        codeSplitting: {
          // Without these groups, an area would load one file for every block that it uses.
          groups: [
            { name: 'start', tags: ['$initial'], priority: 3 },
            { name: 'swiper', test: /node_modules.swiper/, priority: 2 },
            { name: 'kit', test: /src.(kit|script|shell)./, minShareCount: 2, priority: 1 }
          ]
        }
      }
    },
    // Only the chart engine exceeds the default of 500, and it loads with the first chart.
    chunkSizeWarningLimit: 700
  },
  server: serverOptions,
  preview: serverOptions,
  test: {
    // The first test of a file also loads its pages, which takes long on a busy machine.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    // Vitest reads `connectTimeout` only here, not from a project.
    browser: { connectTimeout: 120_000 },
    expect: { poll: { timeout: 10_000 * timeoutFactor } },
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
        // Runs after the other projects, because it simulates ten phones at once.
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
            // Simultaneous test runs each find a free port.
            api: { strictPort: false },
            provider: playwright({
              // Shorter than a test's limit, so that a tap on a missing element reports what it looked for.
              actionTimeout: 15_000 * timeoutFactor,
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
