import { storage } from '@/shell/storage'
import { closeWindow } from '@/shell/windows'
import { getActionUrl } from '../actions'
import { systemAlert } from '../messages'
import { isParameterOn } from '../parameters'
import { postMethodsFor } from '../post'
import { sendCertificateRequest, type CallingPage } from '../request'
import type { ServerCertificate } from '../rows/signatures'
import { session } from '../session'
import { checkCertificateId } from './device'

// Certificates that the authority holds for the user. The phone keeps only their id and text.

export const usesServerCertificate = () => isParameterOn('河北CAapi签名')

/** Whether the phone has the certificate's id and text; an alert says what is missing. */
export function checkYDQMZS_api(): boolean {
  if (!checkCertificateId()) return false
  if (!session('YongHuZS')) void systemAlert('请先在签名列表页的设置中重新下载证书！')
  return !!session('YongHuZS')
}

/** Stores a new certificate. An answer without one counts as a failure and changes nothing. */
async function storeCertificate(
  { certSubjectId, signCertBase64 }: Partial<ServerCertificate>,
  successText: string
) {
  const isComplete = !!certSubjectId && !!signCertBase64
  if (isComplete) {
    storage.set('YongHuZSID', certSubjectId)
    storage.set('YongHuZS', signCertBase64)
  }
  await systemAlert(isComplete ? successText : '未查到证书，请先办理证书！')
  return isComplete
}

export async function addYDQMZS_api(page: CallingPage) {
  const application = {
    certType: 1,
    userName: session('YongHuXM'),
    userCode: session('ShenFenZH'),
    autoSign: isParameterOn('自动签名') ? 1 : 0
  }
  const certificate = await postMethodsFor(page).post<ServerCertificate>('AddHBCACert', application, {
    progress: 'modal'
  })
  if (certificate && (await storeCertificate(certificate, '新办证书成功'))) closeWindow('YiDongQMAddZS_win')
}

function requestCertificate(
  page: CallingPage,
  url: string,
  success: (certificate: ServerCertificate) => void
) {
  // Only warns: the request is sent even without an id.
  checkCertificateId()
  return sendCertificateRequest(
    page,
    url,
    { certSubjectId: session('YongHuZSID') },
    { success, progress: 'modal' }
  )
}

export const regainYDQMZS_api = (page: CallingPage) =>
  requestCertificate(page, getActionUrl().DownloadHBCACert, ({ signCertBase64 }) =>
    storeCertificate({ certSubjectId: session('YongHuZSID'), signCertBase64 }, '下载证书成功')
  )

export const delayYDQMZS_api = (page: CallingPage) =>
  requestCertificate(page, getActionUrl().DelayHBCACert, certificate =>
    storeCertificate(certificate, '延期证书成功')
  )
