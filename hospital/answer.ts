import { control } from './control'
import { anonymousUploads, findUser, openEnvelope, type SignIn } from './envelope'
import type { Fault } from './faults'
import { readFile } from './files'
import { hospitalNamed, type Hospital } from './hospital'
import { plainHospital } from './institutions'
import { answerOutside } from './outside'
import { withMixedTypes, withTextIds } from './mixedTypes'
import { Coded, findAction, HttpFailure, Refusal } from './service'
import { tryOutPage } from './tryOut'

/** Answers any request below `/hospital/<name>/`. */
export async function answer(request: Request): Promise<Response> {
  const [, , name, area, ...path] = new URL(request.url).pathname.split('/').map(decodeURIComponent)
  if (!name || !/^[\w-]{1,64}$/.test(name)) return text(404, 'No such hospital')
  const hospital = hospitalNamed(name)
  if (area === 'service' || area === 'service2') return answerAction(request, hospital, path)
  if (area === 'outside') return answerOutside(request, hospital, path)
  if (area === 'files') return readFile(hospital, path)
  if (area === 'control') return control(request, hospital)
  if (area === 'try') return tryOutPage(hospital)
  return text(404, `Nothing at ${area}`)
}

async function answerAction(request: Request, hospital: Hospital, [service, name, ...rest]: string[]) {
  const action = findAction(service, name)
  if (!action) return text(404, `Unknown action ${service}/${name}`)
  try {
    const path = anonymousUploads.includes(name) ? rest.toSpliced(1, 0, '', '', '') : rest
    const { reply: send = enveloped, ...parsed } = await parse(request, hospital, path)
    const { mixesTypes } = hospital
    const reply = (result: Result) =>
      send(mixesTypes ? { ...result, content: withMixedTypes(result.content) } : result)
    if (mixesTypes) parsed.params = withTextIds(parsed.params)
    hospital.calls.push({ action: name, params: parsed.params })
    const fault = hospital.faults.next(name)
    const user = fault ? undefined : findUser(parsed.signIn, parsed.params, hospital, name)
    const address = (path: string) => new URL(`/hospital/${hospital.name}/${path}`, request.url).href
    const institution = hospital.world.institution(parsed.signIn.HospitalID || plainHospital)
    const context = { hospital, institution, now: hospital.clock.now(), user: user!, address, ...parsed }
    const answer = fault ? faultyAnswer(fault, reply) : reply(await run(() => action(parsed.params, context)))
    await hospital.faults.waitBeforeAnswer(name)
    return answer
  } catch (error) {
    if (error instanceof HttpFailure) return text(error.status, error.message)
    console.error(`${service}/${name}`, error)
    return text(500, 'Internal error')
  }
}

interface ParsedRequest {
  signIn: SignIn
  params: Record<string, any>
  files: Record<string, File>
  extras: string[]
  reply?: (result: Result) => Response
}

/** Reads the three kinds of requests: the signed envelope, an upload, and the older form post. */
async function parse(request: Request, hospital: Hospital, path: string[]): Promise<ParsedRequest> {
  const type = request.headers.get('content-type') ?? ''
  if (type.startsWith('multipart/form-data')) {
    const [HospitalID = '', Token = '', LoginType = '', OpenID = '', ...extras] = path
    const { params, files } = await readForm(request)
    return { signIn: { HospitalID, Token, LoginType, OpenID }, params, files, extras }
  }
  if (type.startsWith('application/x-www-form-urlencoded')) {
    const { params, files } = await readForm(request)
    const { HospitalID = '', Token = '', LoginType = '', OpenID = '' } = params
    return { signIn: { HospitalID, Token, LoginType, OpenID }, params, files, extras: [], reply: legacy }
  }
  return { ...openEnvelope(await readJson(request), hospital), files: {}, extras: [] }
}

async function readJson(request: Request) {
  const body = await request.json().catch(() => undefined)
  if (typeof body !== 'object' || !body) throw new HttpFailure(400, 'The body is not a JSON object')
  return body
}

async function readForm(request: Request) {
  const params: Record<string, string> = {}
  const files: Record<string, File> = {}
  for (const [field, value] of await request.formData()) {
    if (typeof value === 'string') params[field] = value
    else files[field] = value
  }
  return { params, files }
}

interface Result {
  code: number
  message: string
  content: unknown
}

async function run(action: () => unknown): Promise<Result> {
  try {
    const content = await action()
    if (content instanceof Coded) return { code: content.code, message: '', content: content.content }
    return { code: 0, message: '', content }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, message: error.message, content: null }
    throw error
  }
}

function enveloped({ code, message, content }: Result) {
  return Response.json({ ResultCode: code, ResultMsg: message, RespContent: content ?? null })
}

function legacy({ code, message, content }: Result) {
  return Response.json(code < 0 ? { Code: '-1', Data: message } : { Code: '0', Data: content ?? null })
}

function faultyAnswer(fault: Fault, reply: (result: Result) => Response) {
  if ('refuse' in fault) return reply({ code: fault.code ?? -1, message: fault.refuse, content: null })
  if ('content' in fault) return reply({ code: 0, message: '', content: fault.content })
  if ('status' in fault) return text(fault.status, fault.body ?? '')
  return 'cut' in fault ? Response.error() : text(200, '{"ResultCode": 0, "RespCon')
}

function text(status: number, body: string) {
  return new Response(body, { status, headers: { 'content-type': 'text/plain; charset=utf-8' } })
}
