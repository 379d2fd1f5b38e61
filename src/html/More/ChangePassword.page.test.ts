import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import { isWindowOpen } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { button, shows } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()

const passwordField = screen.getByPlaceholder('请输入密码')

test('the code of the signed-in number, and no other, sets a new password', async () => {
  await signIn(accounts.withPassword)
  open('html/More/ChangePassword')
  await button('确 认').click()
  await shows('验证码不能为空。')
  await button('获取验证码').click()
  await shows('短信已发送，可能存在延时，请耐心等待。')
  await screen.getByPlaceholder('请输入验证码').fill(` ${await hospital.smsCode(accounts.withPassword)} `)

  for (const text of ['12 345', '1234567890123456', '12345!']) {
    await passwordField.fill(text)
    await button('确 认').click()
    await shows('密码必须为6-15位的数字字母。')
  }
  await button('隐藏').click()
  await expect.element(passwordField).toHaveAttribute('type', 'password')
  await passwordField.fill('ab 1234')
  await button('确 认').click()
  await expect.poll(() => isWindowOpen('ChangePassword')).toBe(false)

  const { ask } = await hospital.signIn(accounts.withPassword)
  const passwordParams = { ZhiGongID: storage.get('ZhiGongID'), YongHuMM: 'ab1234' }
  expect(await ask('API_YongHuGL.svc/YongHuEJDL', passwordParams)).toBe('1')

  const otherUserParams = {
    手机号: accounts.leader,
    验证码: await hospital.smsCode(accounts.leader),
    密码: 'taken1'
  }
  await expect(ask('Account/ChangePassword', otherUserParams)).rejects.toThrow('只能修改本人的密码')
})
