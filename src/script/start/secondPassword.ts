import type { Service } from '../api'
import { asText, equals } from '../serviceValue'
import { systemAlert } from '../messages'
import type { PostOptions } from '../post'
import { session } from '../session'

/** Whether `YongHuMM` is the signed-in user's password at the hospital. If not, the user has been told why. */
export async function checkSecondPassword({ post }: Service, YongHuMM: string, options: PostOptions) {
  const params = { ZhiGongID: session('ZhiGongID'), YongHuMM }
  const answer = await post('YongHuEJDL', params, { progress: 'modal', ...options })
  if (answer !== undefined && !equals(answer, 1)) void systemAlert(asText(answer) || '登录密码错误')
  return equals(answer, 1)
}
