import type { Page } from '@/shell/page'
import { certificateKit, type Holder, type KitResult } from '@/shell/signing/deviceCertificates'
import { storage } from '@/shell/storage'
import { closeWindow } from '@/shell/windows'
import { systemAlert } from '../messages'
import { postFor } from '../post'
import { session } from '../session'
import { settings } from '../settings'

// Certificates in the phone's signing kit. Colleagues may share the phone: the user's certificate is the one with
// the stored id `YongHuZSID`, at any position.

export const cryptoModule = certificateKit(settings)

const applicant = (): Holder => ({
  name: session('YongHuXM'),
  cardID: session('ShenFenZH'),
  phone: session('ShouJiHao')
})
const holder = (): Holder => ({ ...applicant(), certCN: session('YongHuZSID') })

/** The signing kit's answer; undefined after a failure, whose message is shown with the prefix. */
async function resultOf(answer: Promise<string>, prefix: string): Promise<KitResult | undefined> {
  const result: KitResult = JSON.parse(await answer)
  if (result.ret === 0) return result
  void systemAlert(prefix + result.msg)
}

const listCertificates = async () => (await resultOf(cryptoModule.listCert(), '枚举证书失败：'))?.cn
const listCertificatesSilently = async () => (JSON.parse(await cryptoModule.listCert()) as KitResult).cn ?? []

export function checkCertificateId(): boolean {
  if (!session('YongHuZSID')) void systemAlert('请先在签名列表页的设置中新办证书！')
  return !!session('YongHuZSID')
}

/** Logs in to the user's certificate and returns its position; undefined after an alert that says why not. */
export async function checkYDQMZS(): Promise<number | undefined> {
  if (!checkCertificateId()) return
  const index = (await listCertificates())?.indexOf(session('YongHuZSID'))
  if (index === undefined) return
  if (index < 0) return void systemAlert('请先在签名列表页的设置中补办证书！')
  const login = cryptoModule.login({ index, password: settings.certificatePin })
  if (await resultOf(login, '登录失败：')) return index
}

/** Signs a text with the certificate at the position `index`. */
export const getYDQM = async (data: string, index: number) =>
  (await resultOf(cryptoModule.sign({ index, data }), '签名失败：')) ?? null

export async function addYDQMZS(page: Page) {
  // An earlier attempt may have issued the certificate, but failed to report it to the hospital.
  const hasCertificate = (await listCertificatesSilently()).includes(session('YongHuZSID'))
  if (!hasCertificate && !(await issueYDQMZS(page))) return
  const YongHuZSID = session('YongHuZSID')
  const changes = { YongHuZSID, ShenFenZH: session('ShenFenZH') }
  if (!(await postFor(page).postSave('UpdateYongHuXX', changes))) return
  await systemAlert(`新办证书成功：${YongHuZSID}`)
  closeWindow('YiDongQMAddZS_win')
}

/** Issues a new certificate and stores its id. False after a failure, or if somebody else has signed in. */
async function issueYDQMZS(page: Page): Promise<boolean> {
  const before = await listCertificatesSilently()
  const user = session('YongHuID')
  if (!(await resultOf(page.saving(cryptoModule.doNew(applicant())), '新办证书失败：'))) return false
  const names = await listCertificates()
  // On a shared phone somebody else may have signed in since.
  if (!names || session('YongHuID') !== user) return false
  const YongHuZSID = names.find(name => !before.includes(name))
  if (YongHuZSID) storage.set('YongHuZSID', YongHuZSID)
  else void systemAlert('枚举证书个数为0！')
  return !!YongHuZSID
}

export async function regainYDQMZS(page: Page) {
  if (!checkCertificateId()) return
  const certificateId = session('YongHuZSID')
  if ((await listCertificatesSilently()).includes(certificateId))
    return void systemAlert('已有证书，不需要补办！')
  if (!(await resultOf(page.saving(cryptoModule.doRegain(holder())), '补办证书失败：'))) return
  const names = await listCertificates()
  if (names)
    void systemAlert(names.includes(certificateId) ? `补办证书成功：${certificateId}` : '枚举证书个数为0！')
}

export async function delayYDQMZS(page: Page) {
  const index = await checkYDQMZS()
  if (index === undefined) return
  const result = await resultOf(page.saving(cryptoModule.doDelay(holder())), '延期证书失败：')
  if (!result) return
  storage.set('YongHuZSID', result.cn?.[index] ?? session('YongHuZSID'))
  void systemAlert('延期证书成功')
}

export async function unlockYDQMZS(page: Page) {
  if ((await checkYDQMZS()) === undefined) return
  if (await resultOf(page.saving(cryptoModule.doUnlock(holder())), '解锁证书失败：'))
    void systemAlert('解锁证书成功')
}
