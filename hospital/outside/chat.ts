import type { Outside } from '../outside'

/** The chat service's store of pictures and voices: takes a file from somebody signed in and answers its address. */
const chat: Outside = async (request, hospital) => {
  if (!hospital.tokens.ownerOf(request.headers.get('authorization') ?? ''))
    return new Response('Unknown token', { status: 401 })
  const file = (await request.formData().catch(() => undefined))?.get('file')
  if (!file || typeof file === 'string') return new Response('No file', { status: 400 })
  return new Response(new URL(`/hospital/${hospital.name}/${await hospital.keep(file)}`, request.url).href)
}

export default { chat }
