import { addDays } from '../dates'
import type { OutsideService } from '../outside'
import { Refusal, refuse } from '../service'
import { enrolmentOf } from '../world/clinic/enrolment'
import type { Staff } from '../world/staff'
import { signingOf } from '../world/visit/signatures'

interface SigningRequest {
  serial: string
  publicKey: JsonWebKey
  stampPic: string
  signature: string
  uniqueIds: string[]
  signatures: string[]
}

const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const bytes = (text: string) => new TextEncoder().encode(text)

async function verify(doctor: Staff, serial: string, now: Date, text: string, signature = '') {
  const { certificate } = signingOf(doctor)
  if (certificate?.serial !== serial || certificate.ends < now) refuse('证书已失效，请更新证书', 2)
  const given = Buffer.from(signature, 'base64')
  if (!(await crypto.subtle.verify(curve, certificate.key, given, bytes(text)))) refuse('签名验证失败', 3)
}

const recordOf = (doctor: Staff, id: string) =>
  signingOf(doctor).records.get(id) ?? refuse('待签数据不存在', 4)

const digestOf = async (doctor: Staff, id: string) =>
  Buffer.from(await crypto.subtle.digest('SHA-256', bytes(id + recordOf(doctor, id).content))).toString('hex')

const operations: Record<string, (signing: SigningRequest, doctor: Staff, now: Date) => unknown> = {
  async certificate({ publicKey }, doctor, now) {
    const enrolment = enrolmentOf(doctor, now)
    if (!['0', '1', '2'].includes(enrolment.state)) refuse('签名申请尚未通过审核', 1)
    const serial = crypto.randomUUID()
    const key = await crypto.subtle.importKey('jwk', publicKey, curve, false, ['verify'])
    signingOf(doctor).certificate = { serial, key, ends: addDays(now, 365) }
    enrolment.state = signingOf(doctor).stampPic ? '2' : '1'
    return { serial }
  },

  /** A certificate that was replaced by another counts as expired. */
  info({ serial }, doctor, now) {
    const { certificate, stampPic } = signingOf(doctor)
    const endTime = certificate?.serial === serial ? certificate.ends.getTime() : 0
    return { endTime, nowTime: now.getTime(), existsStamp: !!stampPic }
  },

  async stamp({ serial, stampPic, signature }, doctor, now) {
    await verify(doctor, serial, now, stampPic, signature)
    signingOf(doctor).stampPic = stampPic
    enrolmentOf(doctor, now).state = '2'
  },

  digests: ({ uniqueIds }, doctor) => Promise.all(uniqueIds.map(id => digestOf(doctor, id))),

  async sign({ serial, uniqueIds, signatures }, doctor, now) {
    const stampPic = signingOf(doctor).stampPic ?? refuse('未设置签名', 5)
    for (const [position, id] of uniqueIds.entries()) {
      await verify(doctor, serial, now, await digestOf(doctor, id), signatures[position])
      recordOf(doctor, id).isSigned = true
    }
    return stampPic
  }
}

/** The e-signature service: certificates and stamps of doctors, and the signatures that it has verified. */
const esign: OutsideService = async (request, { world, clock }, [operation = '']) => {
  if (!Object.hasOwn(operations, operation)) return new Response('Unknown operation', { status: 404 })
  const { holder, ...signing } = await request.json()
  try {
    const doctor = world.person(holder) ?? refuse('用户不存在', 1)
    return Response.json({ status: 0, data: await operations[operation](signing, doctor, clock.now()) })
  } catch (error) {
    if (error instanceof Refusal) return Response.json({ status: error.code, message: error.message })
    throw error
  }
}

export default { esign }
