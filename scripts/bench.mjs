import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { browserFlags, findBrowser } from './browser.mjs'

/**
 * Each measure gets a fresh phone with the app open, four times slower than this machine, and answers a number.
 * @typedef {{ what: string, budget: number, unit: string, run: (page: import('playwright').Page) => Promise<number> }} Measure
 * @type {Measure[]}
 */
const measures = [
  {
    what: 'Script for the first page, compressed',
    budget: 100,
    unit: 'KB',
    run: page =>
      page.evaluate(() => {
        const loaded = /** @type {PerformanceResourceTiming[]} */ (performance.getEntriesByType('resource'))
        const scripts = loaded.filter(({ name }) => new URL(name).pathname.endsWith('.js'))
        return scripts.reduce((sum, script) => sum + script.encodedBodySize, 0) / 1000
      })
  }
]

const outDir = 'node_modules/.bench'
await build({ logLevel: 'warn', build: { outDir } })
const server = await preview({
  logLevel: 'warn',
  build: { outDir },
  preview: { port: 4173, strictPort: false }
})
const browser = await chromium.launch({ executablePath: findBrowser(), args: browserFlags })

/** @type {Record<string, { figure: string, budget: string, kept: boolean }>} */
const table = {}
for (const { what, budget, unit, run } of measures) {
  const page = await openApp()
  const figure = await run(page)
  table[what] = {
    figure: `${figure.toFixed(1)} ${unit}`,
    budget: `${budget} ${unit}`,
    kept: figure <= budget
  }
  await page.context().close()
}
console.table(table)
await browser.close()
await server.close()

async function openApp() {
  const context = await browser.newContext({ viewport: { width: 375, height: 667 }, hasTouch: true })
  const page = await context.newPage()
  const client = await context.newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto(server.resolvedUrls?.local[0] ?? '', { waitUntil: 'networkidle' })
  return page
}
