import { getActionUrl } from '@/script/actions'
import { codeOf, messageOf } from '@/script/request'
import type { ResponseEnvelope } from '@/script/rows/envelope'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { request } from '@/shell/http'

/** Stores a picture at the hospital: its address there, or undefined after a failure that the user has been told of. */
export async function UploadFuJian(picture: string): Promise<string | undefined> {
  const url = `${getActionUrl().UploadFuJian}/${encodeURIComponent(session('CS_HospitalID'))}/1/jpg/0/default`
  const answer = await request({ method: 'POST', url, files: { fuJian: picture }, timeout: 100 })
  const reply = answer.ok ? parsed(answer.text) : undefined
  if (reply && codeOf(reply) >= 0 && reply.RespContent?.WenJianLJ) return reply.RespContent.WenJianLJ
  alert({ title: '错误提示', text: answer.ok ? reply?.ResultMsg || '数据类型错误' : messageOf(answer) })
}

function parsed(text: string): ResponseEnvelope<{ WenJianLJ?: string }> | undefined {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
