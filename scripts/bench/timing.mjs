import { signIn } from '../phone.mjs'

/** @typedef {import('playwright').Page} Page */

/** Runs in the page: types into the empty search field, and returns how long it took until rows were painted. */
export async function measureTypingToPaint(/** @type {string} */ searchText) {
  const field = /** @type {HTMLInputElement} */ (document.activeElement)
  const untilPainted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const typeText = async (/** @type {string} */ text) => {
    field.value = text
    field.dispatchEvent(new Event('input'))
    await untilPainted()
  }
  const hasRows = () => field.closest('.window')?.querySelector('.row')
  await typeText('')
  while (hasRows()) await untilPainted()
  const start = performance.now()
  await typeText(searchText)
  while (!hasRows()) await untilPainted()
  return performance.now() - start
}

/**
 * Taps a text in the top window and returns how long it took until the next window was painted: its rows, or what
 * else `contentSelector` selects.
 */
export async function measureTapToPaint(
  /** @type {Page} */ page,
  /** @type {string} */ text,
  contentSelector = '.row'
) {
  const paintingTimePromise = page.evaluate(async contentSelector => {
    const windowCount = document.querySelectorAll('.window').length
    const hasContent = () => document.querySelectorAll('.window')[windowCount]?.querySelector(contentSelector)
    /** The browser's own measurement, from the tap to the next painting. It reports none below 16 ms. */
    const firstPaintingTimePromise = new Promise(resolve =>
      new PerformanceObserver((list, observer) => {
        const tapEntry = list.getEntries().find(({ name }) => name === 'click')
        if (!tapEntry) return
        observer.disconnect()
        resolve(tapEntry.duration)
      }).observe(/** @type {PerformanceObserverInit} */ ({ type: 'event', durationThreshold: 16 }))
    )
    /** @type {Event} */
    const tap = await new Promise(resolve => addEventListener('click', resolve, { once: true }))
    await new Promise(requestAnimationFrame)
    if (hasContent())
      return Promise.race([firstPaintingTimePromise, new Promise(resolve => setTimeout(resolve, 1000, 16))])
    while (!hasContent()) await new Promise(requestAnimationFrame)
    // This runs as the first task after the frame is painted.
    return scheduler.postTask(() => performance.now() - tap.timeStamp, { priority: 'user-blocking' })
  }, contentSelector)
  await page.locator('.window').last().getByText(text, { exact: true }).tap()
  const timeoutPromise = page
    .waitForTimeout(30_000)
    .then(() => Promise.reject(Error(`No window came with the tap on "${text}"`)))
  return /** @type {number} */ (await Promise.race([paintingTimePromise, timeoutPromise]))
}

/** `measureTapToPaint` after a pause, without which the app ignores a second tap at the same place. */
export async function measureTapAfterPause(
  /** @type {Page} */ page,
  /** @type {string} */ text,
  contentSelector = '.row'
) {
  await page.waitForTimeout(600)
  return measureTapToPaint(page, text, contentSelector)
}

export async function measureOpening(
  /** @type {Page} */ page,
  /** @type {string} */ text,
  contentSelector = '.row'
) {
  const time = await measureTapAfterPause(page, text, contentSelector)
  await closeTopWindow(page)
  return time
}

export async function measureSignInToPaint(/** @type {Page} */ page, /** @type {string} */ phone) {
  const paintingTimePromise = page.evaluate(async () => {
    /** @type {Event} */
    const submitEvent = await new Promise(resolve => addEventListener('submit', resolve, { once: true }))
    const isSignedIn = () =>
      document.querySelector('.home-modules[aria-busy=false]') && !document.querySelector('.login')
    while (!isSignedIn()) await new Promise(requestAnimationFrame)
    return scheduler.postTask(() => performance.now() - submitEvent.timeStamp, { priority: 'user-blocking' })
  })
  await signIn(page, phone)
  return paintingTimePromise
}

/** Signs in, makes some taps, and returns how long the last one takes to open its page for the first time. */
export async function measureFirstOpening(
  /** @type {Page} */ page,
  /** @type {{ phone: string, taps: string[], contentSelector: string, restTime?: number }} */ opening
) {
  // `restTime` is by default the least time that a user needs to find a module.
  const { phone, taps, contentSelector, restTime = 500 } = opening
  await signIn(page, phone)
  await page.waitForTimeout(restTime)
  for (const text of taps.slice(0, -1)) await page.getByText(text, { exact: true }).first().tap()
  return measureTapToPaint(page, taps.at(-1) ?? '', contentSelector)
}

export async function closeTopWindow(/** @type {Page} */ page) {
  await page.waitForTimeout(600)
  const windowCount = await page.locator('.window').count()
  await page.locator('.window').last().getByRole('button', { name: '返回' }).tap()
  await page.waitForFunction(count => document.querySelectorAll('.window').length < count, windowCount)
}

/** How long a tab of a patient's record takes from the tap until its content is painted. */
export async function measureRecordTab(
  /** @type {Page} */ page,
  /** @type {string} */ tabName,
  contentSelector = '.row'
) {
  await signIn(page, '13811111111')
  await page.getByRole('tab', { name: '患者' }).tap()
  return measureMedian(5, async () => {
    await measureTapToPaint(page, '周建国')
    await page.waitForTimeout(600)
    const time = await page.getByRole('tab', { name: tabName }).evaluate(async (tab, contentSelector) => {
      const start = performance.now()
      tab.dispatchEvent(new MouseEvent('click', { bubbles: true }))
      while (!document.querySelector(contentSelector)) await new Promise(requestAnimationFrame)
      await new Promise(resolve => setTimeout(resolve))
      return performance.now() - start
    }, contentSelector)
    await closeTopWindow(page)
    return time
  })
}

/** Runs in the page: steps a day back, and returns how long after the response the new figures were painted. */
export async function measureDayChangeToPaint() {
  const untilPainted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const answerTimePromise = new Promise(resolve =>
    new PerformanceObserver(list => {
      const answers = /** @type {PerformanceResourceTiming[]} */ (list.getEntries())
      const answer = answers.find(({ name }) => name.endsWith('GetYuanZhangReportMain'))
      if (answer) resolve(answer.responseEnd)
    }).observe({ type: 'resource' })
  )
  document.querySelector('[aria-label=前一天]')?.dispatchEvent(new MouseEvent('click'))
  const start = /** @type {number} */ (await answerTimePromise)
  while (!document.querySelector('.donut li')) await new Promise(requestAnimationFrame)
  await untilPainted()
  return performance.now() - start
}

export async function measureMedian(
  /** @type {number} */ repeatCount,
  /** @type {() => Promise<number>} */ measure
) {
  const values = []
  for (let round = 0; round < repeatCount; round++) values.push(await measure())
  return values.sort((a, b) => a - b)[repeatCount >> 1] ?? 0
}

/** Runs in the page, not in Node.js. */
export async function openAndCloseMany(/** @type {number} */ repeatCount) {
  const wait = (/** @type {number} */ milliseconds) =>
    new Promise(resolve => setTimeout(resolve, milliseconds))
  const tapElement = (/** @type {Element | null | undefined} */ button) =>
    button?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  for (let round = 0; round < repeatCount; round++) {
    tapElement(document.querySelector('.row'))
    await wait(100)
    tapElement([...document.querySelectorAll('.header-left')].at(-1))
    await wait(20)
  }
  await wait(1000)
}

export async function measureUsedMemory(/** @type {Page} */ page) {
  const client = await page.context().newCDPSession(page)
  await client.send('HeapProfiler.collectGarbage')
  return (await client.send('Runtime.getHeapUsage')).usedSize
}

/**
 * Runs in the page: scrolls for three seconds at 4,800 px a second. A single run says little, because the browser may
 * collect garbage within any task.
 */
export async function measureLongestScrollTask(/** @type {string} */ pageName) {
  const page = /** @type {Element} */ ([...document.querySelectorAll(`[data-page$="${pageName}"]`)].at(-1))
  page.scrollTop = 0
  await new Promise(resolve => setTimeout(resolve, 600))
  // The browser reports only tasks of at least 50 ms.
  let longestTask = 0
  new PerformanceObserver(list => {
    for (const { duration } of list.getEntries()) longestTask = Math.max(longestTask, duration)
  }).observe({ type: 'longtask' })
  for (let frame = 0; frame < 180; frame++) {
    page.scrollTop += 80
    await new Promise(requestAnimationFrame)
  }
  await new Promise(resolve => setTimeout(resolve, 100))
  return longestTask
}

/** Runs in the page: scrolls a chat to its top and pulls it down, until there is nothing older. */
export async function measureLongestChatScrollTask() {
  let longestTask = 0
  new PerformanceObserver(list => {
    for (const { duration } of list.getEntries()) longestTask = Math.max(longestTask, duration)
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
  return longestTask
}
