import type { ExternalService } from '../outside'

/** Stores a signed-in user's picture or voice message for the chat, and answers with its address. */
const storeChatFile: ExternalService = async (request, hospital) => {
  if (!hospital.tokens.ownerIdOf(request.headers.get('authorization') ?? ''))
    return new Response('Unknown token', { status: 401 })
  const file = (await request.formData().catch(() => undefined))?.get('file')
  if (!file || typeof file === 'string') return new Response('No file', { status: 400 })
  return new Response(
    new URL(`/hospital/${hospital.name}/${await hospital.storeFile(file)}`, request.url).href
  )
}

export default { chat: storeChatFile }
