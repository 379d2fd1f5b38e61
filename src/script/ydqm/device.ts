import type { Page } from '@/shell/page'
import { certificateKit, type Holder, type KitResult } from '@/shell/signing/deviceCertificates'
import { storage } from '@/shell/storage'
import { closeWindow } from '@/shell/windows'
import { systemAlert } from '../messages'
import { postFor } from '../post'
import { session } from '../session'
import { settings } from '../settings'

// Certificates that live on the phone. A phone may be shared: the user's own is the one named by `YongHuZSID`,
// wherever it stands in the kit's list.

export const cryptoModule = certificateKit(settings)

const applicant = (): Holder => ({
  name: session('YongHuXM'),
  cardID: session('ShenFenZH'),
  phone: session('ShouJiHao')
})
const holder = (): Holder => ({ ...applicant(), certCN: session('YongHuZSID') })

/** The kit's answer; undefined after a failure, which is told behind the prefix. */
async function resultOf(answer: Promise<string>, prefix: string): Promise<KitResult | undefined> {
  const result: KitResult = JSON.parse(await answer)
  if (result.ret === 0) return result
  void systemAlert(prefix + result.msg)
}

const listed = async () => (await resultOf(cryptoModule.listCert(), '枚举证书失败：'))?.cn
const listedSilently = async () => (JSON.parse(await cryptoModule.listCert()) as KitResult).cn ?? []

export function hasCertificateId(): boolean {
  if (!session('YongHuZSID')) void systemAlert('请先在签名列表页的设置中新办证书！')
  return !!session('YongHuZSID')
}

/** Logs in to the user's certificate and answers its position; undefined after telling what is missing. */
export async function checkYDQMZS(): Promise<number | undefined> {
  if (!hasCertificateId()) return
  const index = (await listed())?.indexOf(session('YongHuZSID'))
  if (index === undefined) return
  if (index < 0) return void systemAlert('请先在签名列表页的设置中补办证书！')
  const login = cryptoModule.login({ index, password: settings.certificatePin })
  if (await resultOf(login, '登录失败：')) return index
}

/** Signs a text with the certificate that the check has found. */
export const getYDQM = async (data: string, index: number) =>
  (await resultOf(cryptoModule.sign({ index, data }), '签名失败：')) ?? null

export async function addYDQMZS(page: Page) {
  // One that is there already has only failed to be made known to the hospital.
  const hasOwn = (await listedSilently()).includes(session('YongHuZSID'))
  if (!hasOwn && !(await issueYDQMZS(page))) return
  const YongHuZSID = session('YongHuZSID')
  const news = { YongHuZSID, ShenFenZH: session('ShenFenZH') }
  if (!(await postFor(page).postSave('UpdateYongHuXX', news))) return
  await systemAlert(`新办证书成功：${YongHuZSID}`)
  closeWindow('YiDongQMAddZS_win')
}

/** Whether the user has a new certificate on the phone. */
async function issueYDQMZS(page: Page): Promise<boolean> {
  const before = await listedSilently()
  const user = session('YongHuID')
  if (!(await resultOf(page.saving(cryptoModule.doNew(applicant())), '新办证书失败：'))) return false
  const names = await listed()
  // On a shared phone somebody else may have signed in since.
  if (!names || session('YongHuID') !== user) return false
  const YongHuZSID = names.find(name => !before.includes(name))
  if (YongHuZSID) storage.set('YongHuZSID', YongHuZSID)
  else void systemAlert('枚举证书个数为0！')
  return !!YongHuZSID
}

export async function regainYDQMZS(page: Page) {
  if (!hasCertificateId()) return
  const own = session('YongHuZSID')
  if ((await listedSilently()).includes(own)) return void systemAlert('已有证书，不需要补办！')
  if (!(await resultOf(page.saving(cryptoModule.doRegain(holder())), '补办证书失败：'))) return
  const names = await listed()
  if (names) void systemAlert(names.includes(own) ? `补办证书成功：${own}` : '枚举证书个数为0！')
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
