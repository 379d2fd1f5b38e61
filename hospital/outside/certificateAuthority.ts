import type { ExternalService } from '../outside'
import { isHolder, issueCertificate, createCertificateName } from '../world/office/certificates'

const createErrorResponse = (message: string) => new Response(message, { status: 422 })

/** Certifies a phone's public key, for a new certificate or one that the person already has. */
const certifyPublicKey: ExternalService = async (request, { world, clock }, [requestKind]) => {
  const { name, cardID, phone, certCN, publicKey } = await request.json()
  const person = world.usersWithPhone(phone).find(one => one.name === name && one.identity === cardID)
  if (!person) return createErrorResponse('身份信息核验未通过')
  if (requestKind !== 'new' && !isHolder(person, certCN)) return createErrorResponse('未查到该证书')
  return Response.json(
    issueCertificate(requestKind === 'new' ? createCertificateName(person) : certCN, clock.now(), publicKey)
  )
}

export default { ca: certifyPublicKey }
