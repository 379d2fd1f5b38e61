/** @typedef {import('playwright').Page} Page */

/**
 * Orders something of the hospital that serves the app: see hospital/control.ts.
 * @param {string} origin
 * @param {string} name
 * @param {unknown[]} args
 */
export async function control(origin, name, ...args) {
  const body = JSON.stringify({ name, args })
  const answer = await fetch(new URL('/hospital/main/control', origin), { method: 'POST', body })
  return (await answer.json()).result
}

/** Past the guide and the sign-in page, with the code from the hospital. */
export async function signIn(/** @type {Page} */ page, /** @type {string} */ phone) {
  await page.getByRole('button', { name: '进入禾苗台' }).tap()
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await page.getByText('短信已发送').waitFor()
  const code = await control(page.url(), 'smsCode', phone)
  // As fast as a person: a tap that comes sooner after the message doesn't count.
  await page.getByPlaceholder('请输入验证码').pressSequentially(code, { delay: 60 })
  await page.getByRole('button', { name: '登录' }).tap()
  await page.locator('[data-window="Login_win"]').waitFor({ state: 'detached' })
}
