import { addDays } from '../dates'
import type { ExternalService } from '../outside'
import { Refusal, refuse } from '../service'
import { signatureEnrolmentOf } from '../world/clinic/enrolment'
import type { Staff } from '../world/staff'
import { signingProfileOf } from '../world/visit/signatures'

interface SigningRequest {
  serial: string
  publicKey: JsonWebKey
  stampPic: string
  signature: string
  uniqueIds: string[]
  signatures: string[]
}

const signatureAlgorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const toBytes = (text: string) => new TextEncoder().encode(text)

async function verifySignature(doctor: Staff, serial: string, now: Date, text: string, signature = '') {
  const { certificate } = signingProfileOf(doctor)
  if (certificate?.serial !== serial || certificate.expiresAt < now) refuse('证书已失效，请更新证书', 2)
  const signatureBytes = Buffer.from(signature, 'base64')
  if (!(await crypto.subtle.verify(signatureAlgorithm, certificate.key, signatureBytes, toBytes(text))))
    refuse('签名验证失败', 3)
}

const findSigningRecord = (doctor: Staff, id: string) =>
  signingProfileOf(doctor).records.get(id) ?? refuse('待签数据不存在', 4)

const digestOf = async (doctor: Staff, id: string) =>
  Buffer.from(
    await crypto.subtle.digest('SHA-256', toBytes(id + findSigningRecord(doctor, id).content))
  ).toString('hex')

const signingActions: Record<string, (signing: SigningRequest, doctor: Staff, now: Date) => unknown> = {
  async certificate({ publicKey }, doctor, now) {
    const enrolment = signatureEnrolmentOf(doctor, now)
    if (!['0', '1', '2'].includes(enrolment.state)) refuse('签名申请尚未通过审核', 1)
    const serial = crypto.randomUUID()
    const key = await crypto.subtle.importKey('jwk', publicKey, signatureAlgorithm, false, ['verify'])
    signingProfileOf(doctor).certificate = { serial, key, expiresAt: addDays(now, 365) }
    enrolment.state = signingProfileOf(doctor).stampPic ? '2' : '1'
    return { serial }
  },

  /** A certificate that was replaced by another counts as expired. */
  info({ serial }, doctor, now) {
    const { certificate, stampPic } = signingProfileOf(doctor)
    const endTime = certificate?.serial === serial ? certificate.expiresAt.getTime() : 0
    return { endTime, nowTime: now.getTime(), existsStamp: !!stampPic }
  },

  async stamp({ serial, stampPic, signature }, doctor, now) {
    await verifySignature(doctor, serial, now, stampPic, signature)
    signingProfileOf(doctor).stampPic = stampPic
    signatureEnrolmentOf(doctor, now).state = '2'
  },

  digests: ({ uniqueIds }, doctor) => Promise.all(uniqueIds.map(id => digestOf(doctor, id))),

  async sign({ serial, uniqueIds, signatures }, doctor, now) {
    const stampPic = signingProfileOf(doctor).stampPic ?? refuse('未设置签名', 5)
    for (const [position, id] of uniqueIds.entries()) {
      await verifySignature(doctor, serial, now, await digestOf(doctor, id), signatures[position])
      findSigningRecord(doctor, id).isSigned = true
    }
    return stampPic
  }
}

/** The e-signature service: certificates and stamps of doctors, and the signatures that it has verified. */
const answerSigningRequest: ExternalService = async (request, { world, clock }, [actionName = '']) => {
  if (!Object.hasOwn(signingActions, actionName)) return new Response('Unknown operation', { status: 404 })
  const { holder: holderId, ...signingRequest } = await request.json()
  try {
    const doctor = world.findPerson(holderId) ?? refuse('用户不存在', 1)
    return Response.json({
      status: 0,
      data: await signingActions[actionName](signingRequest, doctor, clock.now())
    })
  } catch (error) {
    if (error instanceof Refusal) return Response.json({ status: error.code, message: error.message })
    throw error
  }
}

export default { esign: answerSigningRequest }
