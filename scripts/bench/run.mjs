import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { browserFlags, findBrowser } from '../browser.mjs'
import { measures } from './measures.mjs'

const outDir = 'node_modules/.bench'
// This mode has the pages that show the blocks, which a build for users leaves out.
await build({ logLevel: 'warn', mode: 'bench', build: { outDir } })
const server = await preview({
  logLevel: 'warn',
  build: { outDir },
  preview: { port: 4173, strictPort: false }
})
// Keeps idle connections open as long as a hospital's server does. By default, Node.js closes them sooner.
Object.assign(server.httpServer, { keepAliveTimeout: 75_000 })
const browser = await chromium.launch({ executablePath: findBrowser(), args: browserFlags })

/** @type {Record<string, { figure: string, budget: string, kept: boolean }>} */
const resultByMeasure = {}
// `npm run bench -- orders scroll` takes only the measures with one of these words in their title.
const searchWords = process.argv.slice(2)
const chosenMeasures = measures.filter(
  ({ title }) => !searchWords.length || searchWords.some(word => title.includes(word))
)
for (const { title, budget, unit = 'ms', startPage, onSlowConnection, run } of chosenMeasures) {
  const page = await openApp(startPage, onSlowConnection)
  const measuredValue = await run(page)
  resultByMeasure[title] = {
    figure: `${measuredValue.toFixed(unit === 'times' ? 2 : 0)} ${unit}`,
    budget: `${budget} ${unit}`,
    kept: measuredValue <= budget
  }
  await page.context().close()
}
console.table(resultByMeasure)
await browser.close()
await server.close()

async function openApp(startPage = '', onSlowConnection = false) {
  const context = await browser.newContext({ viewport: { width: 375, height: 667 }, hasTouch: true })
  const page = await context.newPage()
  const client = await context.newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (onSlowConnection) {
    await client.send('Network.enable')
    await client.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 150,
      downloadThroughput: 500_000,
      uploadThroughput: 500_000
    })
  }
  await page.goto(`${server.resolvedUrls?.local[0]}#${startPage}`, { waitUntil: 'networkidle' })
  await stopRecordingAnswers(page)
  return page
}

/**
 * Playwright makes the page copy and decode every response, which takes longer than all that the app does with a long
 * list. Playwright has no option to turn that off.
 */
function stopRecordingAnswers(/** @type {any} */ page) {
  return page._connection.toImpl(page).delegate._mainFrameSession._client.send('Network.disable')
}
