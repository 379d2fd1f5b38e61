import { signIn } from '../phone.mjs'

/** @typedef {import('playwright').Page} Page */

/** Runs in the page: types into the empty search field, and returns how long it took until rows were painted. */
export async function typeUntilPainted(/** @type {string} */ key) {
  const field = /** @type {HTMLInputElement} */ (document.activeElement)
  const painted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const type = async (/** @type {string} */ text) => {
    field.value = text
    field.dispatchEvent(new Event('input'))
    await painted()
  }
  const hasRows = () => field.closest('.window')?.querySelector('.row')
  await type('')
  while (hasRows()) await painted()
  const start = performance.now()
  await type(key)
  while (!hasRows()) await painted()
  return performance.now() - start
}

/**
 * Taps a text in the top window and returns how long it took until the next window was painted: its rows, or what
 * else `content` selects.
 */
export async function tapUntilPainted(
  /** @type {Page} */ page,
  /** @type {string} */ text,
  content = '.row'
) {
  const painted = page.evaluate(async content => {
    const open = document.querySelectorAll('.window').length
    const isThere = () => document.querySelectorAll('.window')[open]?.querySelector(content)
    /** The browser's own measurement, from the tap to the next painting. It reports none below 16 ms. */
    const firstPainting = new Promise(resolve =>
      new PerformanceObserver((list, taps) => {
        const tap = list.getEntries().find(({ name }) => name === 'click')
        if (!tap) return
        taps.disconnect()
        resolve(tap.duration)
      }).observe(/** @type {PerformanceObserverInit} */ ({ type: 'event', durationThreshold: 16 }))
    )
    /** @type {Event} */
    const tap = await new Promise(resolve => addEventListener('click', resolve, { once: true }))
    await new Promise(requestAnimationFrame)
    if (isThere()) return Promise.race([firstPainting, new Promise(resolve => setTimeout(resolve, 1000, 16))])
    while (!isThere()) await new Promise(requestAnimationFrame)
    // This runs as the first task after the frame is painted.
    return scheduler.postTask(() => performance.now() - tap.timeStamp, { priority: 'user-blocking' })
  }, content)
  await page.locator('.window').last().getByText(text, { exact: true }).tap()
  const tooLate = page
    .waitForTimeout(30_000)
    .then(() => Promise.reject(Error(`No window came with the tap on "${text}"`)))
  return /** @type {number} */ (await Promise.race([painted, tooLate]))
}

/** `tapUntilPainted` after a pause, without which the app ignores a second tap at the same place. */
export async function tapAnew(/** @type {Page} */ page, /** @type {string} */ text, content = '.row') {
  await page.waitForTimeout(600)
  return tapUntilPainted(page, text, content)
}

export async function openAndClose(/** @type {Page} */ page, /** @type {string} */ text, content = '.row') {
  const time = await tapAnew(page, text, content)
  await closeTop(page)
  return time
}

export async function signInUntilPainted(/** @type {Page} */ page, /** @type {string} */ phone) {
  const painted = page.evaluate(async () => {
    /** @type {Event} */
    const tap = await new Promise(resolve => addEventListener('submit', resolve, { once: true }))
    const isThere = () =>
      document.querySelector('.home-modules[aria-busy=false]') && !document.querySelector('.login')
    while (!isThere()) await new Promise(requestAnimationFrame)
    return scheduler.postTask(() => performance.now() - tap.timeStamp, { priority: 'user-blocking' })
  })
  await signIn(page, phone)
  return painted
}

/** Signs in, makes some taps, and returns how long the last one takes to open its page for the first time. */
export async function openFirst(
  /** @type {Page} */ page,
  /** @type {{ phone: string, taps: string[], content: string, rest?: number }} */ opening
) {
  // `rest` is by default the least time that a user needs to find a module.
  const { phone, taps, content, rest = 500 } = opening
  await signIn(page, phone)
  await page.waitForTimeout(rest)
  for (const text of taps.slice(0, -1)) await page.getByText(text, { exact: true }).first().tap()
  return tapUntilPainted(page, taps.at(-1) ?? '', content)
}

export async function closeTop(/** @type {Page} */ page) {
  await page.waitForTimeout(600)
  const open = await page.locator('.window').count()
  await page.locator('.window').last().getByRole('button', { name: '返回' }).tap()
  await page.waitForFunction(count => document.querySelectorAll('.window').length < count, open)
}

/** How long a tab of a patient's record takes from the tap until its content is painted. */
export async function openRecordTab(/** @type {Page} */ page, /** @type {string} */ name, content = '.row') {
  await signIn(page, '13811111111')
  await page.getByRole('tab', { name: '患者' }).tap()
  return median(5, async () => {
    await tapUntilPainted(page, '周建国')
    await page.waitForTimeout(600)
    const time = await page.getByRole('tab', { name }).evaluate(async (tab, content) => {
      const start = performance.now()
      tab.dispatchEvent(new MouseEvent('click', { bubbles: true }))
      while (!document.querySelector(content)) await new Promise(requestAnimationFrame)
      await new Promise(resolve => setTimeout(resolve))
      return performance.now() - start
    }, content)
    await closeTop(page)
    return time
  })
}

/** Runs in the page: steps a day back, and returns how long after the response the new figures were painted. */
export async function stepUntilPainted() {
  const painted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const answered = new Promise(resolve =>
    new PerformanceObserver(list => {
      const answers = /** @type {PerformanceResourceTiming[]} */ (list.getEntries())
      const answer = answers.find(({ name }) => name.endsWith('GetYuanZhangReportMain'))
      if (answer) resolve(answer.responseEnd)
    }).observe({ type: 'resource' })
  )
  document.querySelector('[aria-label=前一天]')?.dispatchEvent(new MouseEvent('click'))
  const start = /** @type {number} */ (await answered)
  while (!document.querySelector('.donut li')) await new Promise(requestAnimationFrame)
  await painted()
  return performance.now() - start
}

export async function median(/** @type {number} */ times, /** @type {() => Promise<number>} */ run) {
  const figures = []
  for (let n = 0; n < times; n++) figures.push(await run())
  return figures.sort((a, b) => a - b)[times >> 1] ?? 0
}

/** Runs in the page, not in Node.js. */
export async function openAndCloseMany(/** @type {number} */ times) {
  const wait = (/** @type {number} */ ms) => new Promise(resolve => setTimeout(resolve, ms))
  const tap = (/** @type {Element | null | undefined} */ button) =>
    button?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  for (let n = 0; n < times; n++) {
    tap(document.querySelector('.row'))
    await wait(100)
    tap([...document.querySelectorAll('.header-left')].at(-1))
    await wait(20)
  }
  await wait(1000)
}

export async function usedMemory(/** @type {Page} */ page) {
  const client = await page.context().newCDPSession(page)
  await client.send('HeapProfiler.collectGarbage')
  return (await client.send('Runtime.getHeapUsage')).usedSize
}

/**
 * Runs in the page: scrolls for three seconds at 4,800 px a second. A single run says little, because the browser may
 * collect garbage within any task.
 */
export async function longestTaskOfScrolling(/** @type {string} */ address) {
  const page = /** @type {Element} */ ([...document.querySelectorAll(`[data-page$="${address}"]`)].at(-1))
  page.scrollTop = 0
  await new Promise(resolve => setTimeout(resolve, 600))
  // The browser reports only tasks of at least 50 ms.
  let longest = 0
  new PerformanceObserver(list => {
    for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
  }).observe({ type: 'longtask' })
  for (let frame = 0; frame < 180; frame++) {
    page.scrollTop += 80
    await new Promise(requestAnimationFrame)
  }
  await new Promise(resolve => setTimeout(resolve, 100))
  return longest
}

/** Runs in the page: scrolls a chat to its top and pulls it down, until there is nothing older. */
export async function longestTaskOfReadingBack() {
  let longest = 0
  new PerformanceObserver(list => {
    for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
  }).observe({ type: 'longtask' })
  const page = /** @type {Element} */ (document.querySelector('[data-page$="IMLiaoTianPrivate_frm"]'))
  const touch = (/** @type {string} */ type, /** @type {number} */ clientY) =>
    page.dispatchEvent(
      new TouchEvent(type, { touches: [new Touch({ identifier: 0, target: page, clientY })] })
    )
  while (!page.querySelector('.list-note')) {
    await new Promise(requestAnimationFrame)
    page.scrollTop -= 200
    if (page.scrollTop > 0) continue
    touch('touchstart', 100)
    touch('touchmove', 200)
    touch('touchend', 200)
  }
  await new Promise(resolve => setTimeout(resolve, 100))
  return longest
}
