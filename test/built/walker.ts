import type { Browser, CDPSession, Locator, Page, Request } from 'playwright'
import { signIn } from '../../scripts/phone.mjs'
import { paleTexts } from './contrast'

const dialog = '.veil [role="alertdialog"], .veil [role="dialog"]'

/** Removes what browsers withhold from pages without https. */
function loseHttps() {
  for (const name of ['randomUUID', 'subtle']) Reflect.deleteProperty(Crypto.prototype, name)
  for (const name of ['clipboard', 'locks', 'mediaDevices', 'serviceWorker', 'storage'])
    Reflect.deleteProperty(Navigator.prototype, name)
  Reflect.deleteProperty(self, 'CryptoKey')
}

/** A user who opens every module, with double taps if hasty, and notes what is wrong. */
export class Walker {
  readonly findings = new Set<string>()
  private readonly pending = new Set<Request>()
  private place = 'start'
  private lastTap = { x: 0, y: 0 }
  /** Windows whose panels have been tried. */
  private readonly tried = new Set<string>()

  private constructor(
    private readonly page: Page,
    /** Sends the touches of a hasty user; without it, every tap is a single click. */
    private readonly finger?: CDPSession
  ) {
    page.on('request', request => this.pending.add(request))
    page.on('requestfinished', request => this.pending.delete(request))
    page.on('requestfailed', request => this.pending.delete(request))
    page.on('response', answer => {
      const path = new URL(answer.url()).pathname
      if (answer.status() >= 400 && path !== '/favicon.ico') this.note(`${answer.status()} for ${path}`)
    })
    page.on('pageerror', error => this.note(String(error)))
    page.on('console', line => /^\[禾苗台] \w*Error/.test(line.text()) && this.note(line.text()))
  }

  static async signedIn(browser: Browser, origin: string, phone: string, isHasty: boolean) {
    const viewport = { width: 375, height: 667 }
    const context = await browser.newContext({ viewport, hasTouch: true, reducedMotion: 'reduce' })
    if (!isHasty) await context.addInitScript(loseHttps)
    const page = await context.newPage()
    const walker = new Walker(page, isHasty ? await context.newCDPSession(page) : undefined)
    walker.page.setDefaultTimeout(20_000)
    await walker.page.goto(origin)
    await signIn(walker.page, phone)
    await walker.check()
    return walker
  }

  leave = () => this.page.context().close()

  async walkRoot() {
    this.place = 'root'
    await this.walkWindow(0)
    await this.tap(this.top().getByRole('tab', { name: '首页' }))
  }

  /** Opens every module that `isWanted` accepts by its group and name, and returns how many there are in all. */
  async walkModules(isWanted: (place: string) => boolean) {
    const groups = this.top().locator('[data-page$="AllModule_frm"]')
    const seen = new Set<string>()
    const place = (name: string, group: string) => `${group} ${name}`
    // Only the groups in sight are drawn, so this scrolls.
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
  /** Returns whether the window on top is new. */
  private async addToTried() {
    const name = (await this.top().getAttribute('data-window'))!
    return !this.tried.has(name) && !!this.tried.add(name)
  }
  private note = (finding: string) => this.findings.add(`${this.place}: ${finding}`)

  /** Taps, walks what that opens and `further` levels below it, and comes back. */
  private async open(target: Locator, further: number) {
    const depth = await this.depth()
    await this.tap(target)
    if ((await this.depth()) > depth) await this.walkWindow(further)
    for (let tries = 0; (await this.depth()) > depth; tries++) {
      if (tries > 6) throw new Error(`${this.place}: no way back`)
      await this.stepBack()
      await this.dismiss(/确定|确认|是|离开|放弃|退出/)
    }
  }

  /** Uses the phone's back key, which also works on pages without a header. */
  private async stepBack() {
    await this.page.evaluate(() => history.back())
    await this.rest()
  }

  /** Checks that a step back closes an open panel, not its window. */
  private async tryPanels() {
    const openers = this.top().locator('.box:not(.covered) :is([aria-expanded="false"], .date-box)')
    for (const opener of (await openers.filter({ visible: true }).all()).slice(0, 3)) {
      const before = await this.layers()
      await opener.dispatchEvent('click')
      await this.check()
      const opened = await this.layers()
      if (opened.panels <= before.panels) continue
      await this.stepBack()
      const { windows, panels } = await this.layers()
      if (windows !== before.windows || panels >= opened.panels)
        return this.note(`back from a panel leads to ${windows} with ${panels} panels`)
    }
  }

  private async walkWindow(further: number) {
    const shown = '.box:not(.covered)'
    const tabs = this.top().getByRole('tab')
    if (this.finger && (await this.addToTried())) await this.tryPanels()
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
    if (this.finger) await this.tapTwice(target)
    else {
      await target.dispatchEvent('click')
      await this.check()
    }
    await this.dismiss(/取消|知道了|确定/)
  }

  /**
   * Taps again once everything that the first tap opens has appeared. What has appeared must not react. Both touches
   * carry the times of a double tap, even if more time has passed.
   */
  private async tapTwice(target: Locator) {
    const point = await target.evaluate(element => {
      element.scrollIntoView({ block: 'center', behavior: 'instant' })
      const { left, top, width, height } = element.getBoundingClientRect()
      return { x: left + width / 2, y: top + height / 2 }
    })
    const before = await this.layers()
    // New content at the place of the last tap ignores taps for a moment.
    if (Math.hypot(point.x - this.lastTap.x, point.y - this.lastTap.y) < 30)
      await this.page.waitForTimeout(700)
    this.lastTap = point
    const time = Date.now() / 1000
    await this.touch(point, time)
    await this.check()
    const { windows, panels } = await this.layers()
    if (windows === before.windows && panels === before.panels) return
    await this.touch(point, time + 0.45)
    const after = await this.layers()
    if (after.windows !== windows) this.note(`a second tap leads from ${windows} to ${after.windows}`)
  }

  private async touch(point: { x: number; y: number }, timestamp: number) {
    const send = (type: 'touchStart' | 'touchEnd', touchPoints: (typeof point)[]) =>
      this.finger!.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
    await Promise.all([send('touchStart', [point]), send('touchEnd', [])])
  }

  /** The names of the windows, and how many panels lie over the page of the top one. */
  private layers = () =>
    this.page.evaluate(() => {
      const windows = [...document.querySelectorAll<HTMLElement>('.window')]
      const panels = windows.at(-1)!.querySelectorAll('.box:not(.covered)[data-frame], [role=menu]')
      return { windows: windows.map(one => one.dataset.window).join(), panels: panels.length }
    })

  private async dismiss(answer: RegExp) {
    for (const box = this.page.locator(dialog); await box.count(); await this.rest()) {
      const fitting = box.getByRole('button', { name: answer })
      await ((await fitting.count()) ? fitting : box.getByRole('button')).first().dispatchEvent('click')
    }
  }

  /**
   * Waits until no request and no movement is left. The polling runs within the page, because each look from here would
   * take longer.
   */
  private async rest() {
    for (let turn = 0; turn < 250; turn++) {
      const isCalm = await this.page.evaluate(async () => {
        const busy =
          '.shield, .dialog-leave-active, .window:not([inert]) :is(.waiting > *, [aria-busy="true"])'
        for (let look = 0; look < 3; look++) {
          await new Promise(resolve => setTimeout(resolve, 20))
          if (document.querySelector(busy)) return false
        }
        return true
      })
      if (isCalm && !this.pending.size) return
    }
    this.note(`a loading indicator stays ${[...this.pending].map(one => one.url())}`)
  }

  private async check() {
    await this.rest()
    const text = await this.page.locator('body').innerText()
    const [fault] =
      /.{0,12}(undefined|null|NaN|Infinity|\[object|页面加载失败|该页面暂不可用).{0,12}/.exec(text) ?? []
    if (fault) this.note(fault)
    for (const pale of await this.page.evaluate(paleTexts)) this.note(`can hardly be read: ${pale}`)
  }
}
