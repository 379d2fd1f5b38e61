import { answerControl } from './control'
import { anonymousUploadNames, findUser, verifyEnvelope, type Credentials } from './envelope'
import type { Fault } from './faults'
import { answerFile } from './files'
import { hospitalNamed, type Hospital } from './hospital'
import { defaultHospitalId } from './institutions'
import { answerExternalRequest } from './outside'
import { withMixedTypes, withTextIds } from './mixedTypes'
import { ContentWithCode, findAction, HttpFailure, Refusal } from './service'
import { createTryOutPage } from './tryOut'

/** Answers any request below `/hospital/<name>/`. */
export async function answerRequest(request: Request): Promise<Response> {
  const [, , hospitalName, area, ...pathSegments] = new URL(request.url).pathname
    .split('/')
    .map(decodeURIComponent)
  if (!hospitalName || !/^[\w-]{1,64}$/.test(hospitalName)) return createTextResponse(404, 'No such hospital')
  const hospital = hospitalNamed(hospitalName)
  if (area === 'service' || area === 'service2') return answerAction(request, hospital, pathSegments)
  if (area === 'outside') return answerExternalRequest(request, hospital, pathSegments)
  if (area === 'files') return answerFile(hospital, pathSegments)
  if (area === 'control') return answerControl(request, hospital)
  if (area === 'try') return createTryOutPage(hospital)
  return createTextResponse(404, `Nothing at ${area}`)
}

async function answerAction(
  request: Request,
  hospital: Hospital,
  [serviceName, actionName, ...pathSegments]: string[]
) {
  const action = findAction(serviceName, actionName)
  if (!action) return createTextResponse(404, `Unknown action ${serviceName}/${actionName}`)
  try {
    const paddedSegments = anonymousUploadNames.includes(actionName)
      ? pathSegments.toSpliced(1, 0, '', '', '')
      : pathSegments
    const { toResponse: toPlainResponse = toEnvelopeResponse, ...parsedRequest } = await parseRequest(
      request,
      hospital,
      paddedSegments
    )
    const { mixesTypes } = hospital
    const toResponse = (result: ActionResult) =>
      toPlainResponse(mixesTypes ? { ...result, content: withMixedTypes(result.content) } : result)
    if (mixesTypes) parsedRequest.params = withTextIds(parsedRequest.params)
    hospital.calls.push({ action: actionName, params: parsedRequest.params })
    const fault = hospital.faults.takeNextFault(actionName)
    const user = fault
      ? undefined
      : findUser(parsedRequest.credentials, parsedRequest.params, hospital, actionName)
    const addressOf = (path: string) => new URL(`/hospital/${hospital.name}/${path}`, request.url).href
    const institution = hospital.world.institution(parsedRequest.credentials.HospitalID || defaultHospitalId)
    const context = {
      hospital,
      institution,
      now: hospital.clock.now(),
      user: user!,
      addressOf,
      ...parsedRequest
    }
    const response = fault
      ? createFaultyResponse(fault, toResponse)
      : toResponse(await runAction(() => action(parsedRequest.params, context)))
    await hospital.faults.waitBeforeAnswer(actionName)
    return response
  } catch (error) {
    if (error instanceof HttpFailure) return createTextResponse(error.status, error.message)
    console.error(`${serviceName}/${actionName}`, error)
    return createTextResponse(500, 'Internal error')
  }
}

interface ParsedRequest {
  credentials: Credentials
  params: Record<string, any>
  files: Record<string, File>
  extraSegments: string[]
  toResponse?: (result: ActionResult) => Response
}

/** Reads the three kinds of requests: the signed envelope, an upload, and the older form post. */
async function parseRequest(
  request: Request,
  hospital: Hospital,
  pathSegments: string[]
): Promise<ParsedRequest> {
  const contentType = request.headers.get('content-type') ?? ''
  if (contentType.startsWith('multipart/form-data')) {
    const [HospitalID = '', Token = '', LoginType = '', OpenID = '', ...extraSegments] = pathSegments
    const { params, files } = await readForm(request)
    return { credentials: { HospitalID, Token, LoginType, OpenID }, params, files, extraSegments }
  }
  if (contentType.startsWith('application/x-www-form-urlencoded')) {
    const { params, files } = await readForm(request)
    const { HospitalID = '', Token = '', LoginType = '', OpenID = '' } = params
    return {
      credentials: { HospitalID, Token, LoginType, OpenID },
      params,
      files,
      extraSegments: [],
      toResponse: toLegacyResponse
    }
  }
  return { ...verifyEnvelope(await readJson(request), hospital), files: {}, extraSegments: [] }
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

interface ActionResult {
  code: number
  message: string
  content: unknown
}

async function runAction(action: () => unknown): Promise<ActionResult> {
  try {
    const content = await action()
    if (content instanceof ContentWithCode)
      return { code: content.code, message: '', content: content.content }
    return { code: 0, message: '', content }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, message: error.message, content: null }
    throw error
  }
}

function toEnvelopeResponse({ code, message, content }: ActionResult) {
  return Response.json({ ResultCode: code, ResultMsg: message, RespContent: content ?? null })
}

function toLegacyResponse({ code, message, content }: ActionResult) {
  return Response.json(code < 0 ? { Code: '-1', Data: message } : { Code: '0', Data: content ?? null })
}

function createFaultyResponse(fault: Fault, toResponse: (result: ActionResult) => Response) {
  if ('refuse' in fault) return toResponse({ code: fault.code ?? -1, message: fault.refuse, content: null })
  if ('content' in fault) return toResponse({ code: 0, message: '', content: fault.content })
  if ('status' in fault) return createTextResponse(fault.status, fault.body ?? '')
  return 'cut' in fault ? Response.error() : createTextResponse(200, '{"ResultCode": 0, "RespCon')
}

function createTextResponse(status: number, body: string) {
  return new Response(body, { status, headers: { 'content-type': 'text/plain; charset=utf-8' } })
}
