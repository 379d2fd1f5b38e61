import type { Page } from '@/shell/page'
import {
  createCertificateKit,
  type CertificateHolder,
  type CertificateKitResult
} from '@/shell/signing/deviceCertificates'
import { storage } from '@/shell/storage'
import { closeWindow } from '@/shell/windows'
import { systemAlert } from '../messages'
import { postMethodsFor } from '../post'
import { session } from '../session'
import { settings } from '../settings'

// Certificates in the phone's signing kit. Colleagues may share the phone: the user's certificate is the one with
// the stored id `YongHuZSID`, at any position.

export const cryptoModule = createCertificateKit(settings)

const getApplicant = (): CertificateHolder => ({
  name: session('YongHuXM'),
  cardID: session('ShenFenZH'),
  phone: session('ShouJiHao')
})
const getHolder = (): CertificateHolder => ({ ...getApplicant(), certCN: session('YongHuZSID') })

/** The signing kit's answer; undefined after a failure, whose message is shown with the prefix. */
async function resultOrAlert(
  pendingAnswer: Promise<string>,
  failurePrefix: string
): Promise<CertificateKitResult | undefined> {
  const result: CertificateKitResult = JSON.parse(await pendingAnswer)
  if (result.ret === 0) return result
  void systemAlert(failurePrefix + result.msg)
}

const readCertificateIds = async () => (await resultOrAlert(cryptoModule.listCert(), '枚举证书失败：'))?.cn
const readCertificateIdsSilently = async () =>
  (JSON.parse(await cryptoModule.listCert()) as CertificateKitResult).cn ?? []

export function checkCertificateId(): boolean {
  if (!session('YongHuZSID')) void systemAlert('请先在签名列表页的设置中新办证书！')
  return !!session('YongHuZSID')
}

/** Logs in to the user's certificate and returns its position; undefined after an alert that says why not. */
export async function checkYDQMZS(): Promise<number | undefined> {
  if (!checkCertificateId()) return
  const index = (await readCertificateIds())?.indexOf(session('YongHuZSID'))
  if (index === undefined) return
  if (index < 0) return void systemAlert('请先在签名列表页的设置中补办证书！')
  const pendingLogin = cryptoModule.login({ index, password: settings.certificatePin })
  if (await resultOrAlert(pendingLogin, '登录失败：')) return index
}

/** Signs a text with the certificate at the position `index`. */
export const getYDQM = async (data: string, index: number) =>
  (await resultOrAlert(cryptoModule.sign({ index, data }), '签名失败：')) ?? null

export async function addYDQMZS(page: Page) {
  // An earlier attempt may have issued the certificate, but failed to report it to the hospital.
  const hasCertificate = (await readCertificateIdsSilently()).includes(session('YongHuZSID'))
  if (!hasCertificate && !(await issueYDQMZS(page))) return
  const YongHuZSID = session('YongHuZSID')
  const changes = { YongHuZSID, ShenFenZH: session('ShenFenZH') }
  if (!(await postMethodsFor(page).postSave('UpdateYongHuXX', changes))) return
  await systemAlert(`新办证书成功：${YongHuZSID}`)
  closeWindow('YiDongQMAddZS_win')
}

/** Issues a new certificate and stores its id. False after a failure, or if somebody else has signed in. */
async function issueYDQMZS(page: Page): Promise<boolean> {
  const previousIds = await readCertificateIdsSilently()
  const userId = session('YongHuID')
  if (!(await resultOrAlert(page.trackSave(cryptoModule.doNew(getApplicant())), '新办证书失败：')))
    return false
  const certificateIds = await readCertificateIds()
  // On a shared phone somebody else may have signed in since.
  if (!certificateIds || session('YongHuID') !== userId) return false
  const YongHuZSID = certificateIds.find(id => !previousIds.includes(id))
  if (YongHuZSID) storage.set('YongHuZSID', YongHuZSID)
  else void systemAlert('枚举证书个数为0！')
  return !!YongHuZSID
}

export async function regainYDQMZS(page: Page) {
  if (!checkCertificateId()) return
  const certificateId = session('YongHuZSID')
  if ((await readCertificateIdsSilently()).includes(certificateId))
    return void systemAlert('已有证书，不需要补办！')
  if (!(await resultOrAlert(page.trackSave(cryptoModule.doRegain(getHolder())), '补办证书失败：'))) return
  const certificateIds = await readCertificateIds()
  if (certificateIds)
    void systemAlert(
      certificateIds.includes(certificateId) ? `补办证书成功：${certificateId}` : '枚举证书个数为0！'
    )
}

export async function delayYDQMZS(page: Page) {
  const index = await checkYDQMZS()
  if (index === undefined) return
  const result = await resultOrAlert(page.trackSave(cryptoModule.doDelay(getHolder())), '延期证书失败：')
  if (!result) return
  storage.set('YongHuZSID', result.cn?.[index] ?? session('YongHuZSID'))
  void systemAlert('延期证书成功')
}

export async function unlockYDQMZS(page: Page) {
  if ((await checkYDQMZS()) === undefined) return
  if (await resultOrAlert(page.trackSave(cryptoModule.doUnlock(getHolder())), '解锁证书失败：'))
    void systemAlert('解锁证书成功')
}
