/** @typedef {import('playwright').Page} Page */

/**
 * Controls the local hospital that serves the app: see hospital/control.ts.
 * @param {string} appAddress
 * @param {string} controlName
 * @param {unknown[]} args
 */
export async function callControl(appAddress, controlName, ...args) {
  const body = JSON.stringify({ name: controlName, args })
  const answer = await fetch(new URL('/hospital/main/control', appAddress), { method: 'POST', body })
  return (await answer.json()).result
}

/** Signs in through the guide and the sign-in page, with the code from the hospital. */
export async function signIn(/** @type {Page} */ page, /** @type {string} */ phone) {
  await page.getByRole('button', { name: '进入禾苗台' }).tap()
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await page.getByText('短信已发送').waitFor()
  await page.getByPlaceholder('请输入验证码').fill(await callControl(page.url(), 'smsCode', phone))
  // By mouse, because the app ignores a finger that taps this button so quickly.
  await page.getByRole('button', { name: '登录' }).click()
  await page.locator('[data-window="Login_win"]').waitFor({ state: 'detached' })
}
