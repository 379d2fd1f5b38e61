import type { OutsideService } from '../outside'
import { isHolder, issue, newName } from '../world/office/certificates'

const refusal = (message: string) => new Response(message, { status: 422 })

/** Certifies a phone's public key, for a new certificate or one that the person already has. */
const ca: OutsideService = async (request, { world, clock }, [what]) => {
  const { name, cardID, phone, certCN, publicKey } = await request.json()
  const person = world.usersWithPhone(phone).find(one => one.name === name && one.identity === cardID)
  if (!person) return refusal('身份信息核验未通过')
  if (what !== 'new' && !isHolder(person, certCN)) return refusal('未查到该证书')
  return Response.json(issue(what === 'new' ? newName(person) : certCN, clock.now(), publicKey))
}

export default { ca }
