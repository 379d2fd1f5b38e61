import type { Browser, Locator, Page, Request } from 'playwright'
import { signIn } from '../../scripts/phone.mjs'

const dialog = '.veil [role="alertdialog"], .veil [role="dialog"]'

/** Somebody who opens everything and notes what is wrong. */
export class Walker {
  readonly findings = new Set<string>()
  private readonly asking = new Set<Request>()
  private place = 'start'

  private constructor(private readonly page: Page) {
    page.on('request', request => this.asking.add(request))
    page.on('requestfinished', request => this.asking.delete(request))
    page.on('requestfailed', request => this.asking.delete(request))
    page.on('response', answer => {
      const path = new URL(answer.url()).pathname
      if (answer.status() >= 400 && path !== '/favicon.ico') this.note(`${answer.status()} for ${path}`)
    })
    page.on('pageerror', error => this.note(String(error)))
    page.on('console', line => /^\[禾苗台] \w*Error/.test(line.text()) && this.note(line.text()))
  }

  static async signedIn(browser: Browser, origin: string, phone: string) {
    const viewport = { width: 375, height: 667 }
    const context = await browser.newContext({ viewport, hasTouch: true, reducedMotion: 'reduce' })
    const walker = new Walker(await context.newPage())
    walker.page.setDefaultTimeout(20_000)
    await walker.page.goto(origin)
    await signIn(walker.page, phone)
    await walker.look()
    return walker
  }

  leave = () => this.page.context().close()

  /** The tabs of the first window. */
  async walkRoot() {
    this.place = 'root'
    await this.walkWindow(0)
    await this.tap(this.top().getByRole('tab', { name: '首页' }))
  }

  /** Every module for whose name `isWanted` says so. */
  async walkModules(isWanted: (name: string) => boolean) {
    const groups = this.top().locator('[data-page$="AllModule_frm"]')
    const seen = new Set<string>()
    const place = (name: string, group: string) => `${group} ${name}`
    // Only the groups in sight are drawn.
    for (let isEnd = false; !isEnd;) {
      // Some modules lead back to the home page.
      if ((await this.depth()) === 1)
        await this.tap(this.top().getByRole('button', { name: '全部', exact: true }))
      const tiles = await groups
        .locator('.module')
        .evaluateAll(all =>
          all.map(tile => [
            tile.querySelector('.module-name')!.textContent,
            tile.closest('section')!.querySelector('h2')!.textContent
          ])
        )
      const [name, group] = tiles.find(([name, group]) => !seen.has(place(name, group))) ?? []
      if (!name) {
        isEnd = await groups.evaluate(page => page.scrollTop === ((page.scrollTop += 500), page.scrollTop))
        await this.page.waitForTimeout(200)
        continue
      }
      seen.add((this.place = place(name, group!)))
      if (!isWanted(this.place)) continue
      const section = groups.locator('section', { has: this.page.getByRole('heading', { name: group }) })
      await this.open(section.locator('.module', { has: this.page.getByText(name, { exact: true }) }), 1)
    }
    return seen.size
  }

  private top = () => this.page.locator('.window:not([inert])').last()
  private depth = () => this.page.locator('.window').count()
  private note = (finding: string) => this.findings.add(`${this.place}: ${finding}`)

  /** Taps, walks what that opens and `further` levels below it, and comes back. */
  private async open(target: Locator, further: number) {
    const depth = await this.depth()
    await this.tap(target)
    if ((await this.depth()) > depth) await this.walkWindow(further)
    for (let tries = 0; (await this.depth()) > depth; tries++) {
      if (tries > 6) throw new Error(`${this.place}: no way back`)
      // The phone's own key, which also answers for pages without a header.
      await this.page.evaluate(() => dispatchEvent(new PopStateEvent('popstate')))
      await this.rest()
      await this.dismiss(/确定|确认|是|离开|放弃|退出/)
    }
  }

  private async walkWindow(further: number) {
    const shown = '.box:not(.covered)'
    const tabs = this.top().getByRole('tab')
    const depth = await this.depth()
    const count = await tabs.count()
    for (let position = 0; position < Math.max(count, 1) && (await this.depth()) === depth; position++) {
      if (position && position < (await tabs.count())) await this.tap(tabs.nth(position))
      const rows = this.top().locator(`${shown} :is([role="listitem"] button, button.row):not([inert] *)`)
      const row = rows.filter({ visible: true }).first()
      if (further && (await row.count())) await this.open(row, further - 1)
    }
  }

  private async tap(target: Locator) {
    await target.dispatchEvent('click')
    await this.look()
    await this.dismiss(/取消|知道了|确定/)
  }

  private async dismiss(answer: RegExp) {
    for (const box = this.page.locator(dialog); await box.count(); await this.rest()) {
      const fitting = box.getByRole('button', { name: answer })
      await ((await fitting.count()) ? fitting : box.getByRole('button')).first().dispatchEvent('click')
    }
  }

  /** Until nothing is on its way any more. */
  private async rest() {
    for (let calm = 0, turn = 0; calm < 3; turn++) {
      if (turn > 600) return this.note('a waiting sign stays')
      await new Promise(resolve => setTimeout(resolve, 25))
      const busy = '.shield, .dialog-leave-active, .window:not([inert]) :is(.waiting, [aria-busy="true"])'
      calm = this.asking.size || (await this.page.locator(busy).count()) ? 0 : calm + 1
    }
  }

  private async look() {
    await this.rest()
    const text = await this.page.locator('body').innerText()
    const [fault] =
      /.{0,12}(undefined|null|NaN|Infinity|\[object|页面加载失败|该页面暂不可用).{0,12}/.exec(text) ?? []
    if (fault) this.note(fault)
  }
}
