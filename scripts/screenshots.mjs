// Takes the pictures of the README from the built app.
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { browserFlags, findBrowser } from './browser.mjs'
import { signIn } from './phone.mjs'

/** Who signs in, what they tap, and a text that shows when the page is there. */
const pictures = [
  { name: 'home', phone: '13811111111', taps: [], expectedText: '待办审批' },
  { name: 'ward', phone: '13811111111', taps: ['患者'], expectedText: '周建国' },
  { name: 'lab', phone: '13811111111', taps: ['患者', '周建国', '血常规'], expectedText: '血红蛋白' },
  { name: 'figures', phone: '13844444444', taps: ['院长日报'], expectedText: '当日总收入' }
]

const outDir = 'node_modules/.screenshots'
// Without the .env files, so that no real patient gets into a picture.
await build({ logLevel: 'warn', envDir: false, build: { outDir } })
const server = await preview({ logLevel: 'warn', build: { outDir }, preview: { strictPort: false } })
const browser = await chromium.launch({ executablePath: findBrowser(), args: browserFlags })

for (const { name, phone, taps, expectedText } of pictures) {
  const viewport = { width: 375, height: 667 }
  const page = await browser.newPage({ viewport, hasTouch: true, reducedMotion: 'reduce', locale: 'zh-CN' })
  const frontWindow = page.locator('.window:not([inert])').last()
  await page.goto(server.resolvedUrls?.local[0] ?? '')
  await signIn(page, phone)
  for (const text of taps)
    await frontWindow.getByText(text, { exact: true }).filter({ visible: true }).first().tap()
  await frontWindow.getByText(expectedText).filter({ visible: true }).first().waitFor()
  await page.getByText('短信已发送').waitFor({ state: 'hidden' })
  await page.waitForFunction(() => [...document.images].every(image => image.complete))
  await page.screenshot({ path: `docs/pictures/${name}.jpg`, quality: 85, animations: 'disabled' })
  await page.close()
}
await browser.close()
await server.close()
