import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import { isWindowOpen } from '@/shell/windows'
import { startApp } from '../../../../test/app'
import { answerMessage, button } from '../../../../test/screen'

const { hospital, open } = await startApp()
const phone = '13712345678'
const fillField = (placeholder: string, text: string) => screen.getByPlaceholder(placeholder).fill(text)

async function fillForm() {
  open('html/Login/Register_win')
  await fillField('请输入工号', '7001')
  await fillField('请输入真实姓名', '祝青禾')
  await fillField('请输入手机号码', phone)
}

test("the user's own hospital requires a password, also before it sends a code", async () => {
  await fillForm()
  for (const name of ['获取验证码', '提交']) {
    await button(name).click()
    await answerMessage('密码不能为空')
  }
})

test.each(['12345678901234', '1234567890123456', '12345678901234X'])(
  '%s is no certificate number',
  async number => {
    await fillForm()
    await fillField('请输入OA密码', 'secret')
    await fillField('请输入医生执业证编号', number)
    await button('提交').click()
    await answerMessage('医生执业证编号格式不对')
  }
)

test('another institution is sent no password', async () => {
  storage.set('Token', 'of somebody else')
  await fillForm()
  await fillField('请输入OA密码', 'secret')

  await screen.getByRole('button', { name: '机构' }).click()
  await button('槐荫社区卫生服务中心').click()
  await expect.element(screen.getByPlaceholder('请输入OA密码')).not.toBeInTheDocument()
  await button('提交').click()
  await answerMessage('验证码不能为空')
  await button('获取验证码').click()
  await answerMessage('短信已发送，可能存在延时，请耐心等待。')
  expect(storage.get('OpenID')).toBe(phone)
  expect(storage.get('Token')).toBe('')

  await fillField('请输入验证码', '000000')
  await button('提交').click()
  await answerMessage('验证码错误或已失效')
  await fillField('请输入验证码', await hospital.smsCode(phone))
  await button('提交').click()
  await expect.poll(() => isWindowOpen('Register_win')).toBe(false)
  expect((await hospital.calls('YongHuZC')).at(-1)).toMatchObject({
    MiMa: '',
    ZhiYeBH: '',
    XuanZeYYID: '9101'
  })
  expect(storage.get('CS_HospitalID')).toBe('9101')
})
