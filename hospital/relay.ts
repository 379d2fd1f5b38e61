// Passes on requests to outside services that don't let a browser page read their answers.

const configuredHosts = (process.env.VITE_RELAY_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)
const sentHeaderNames = [
  'accept',
  'authorization',
  'content-type',
  'if-modified-since',
  'if-none-match',
  'if-range',
  'range'
]
const receivedHeaderNames = ['content-length', 'content-range', 'content-type', 'etag', 'last-modified']
/** A relayed answer has the app's own origin. Opened as a page, it must not act as the app. */
const sandboxHeaders: [string, string][] = [
  ['content-security-policy', "sandbox; default-src 'none'"],
  ['x-content-type-options', 'nosniff']
]

/** Answers `/relay?<address>`, the address percent-encoded, for the configured hosts only. */
export async function relay(request: Request, hosts = configuredHosts): Promise<Response> {
  const address = decodeURIComponent(new URL(request.url).search.slice(1))
  const targetAddress = URL.canParse(address) ? new URL(address) : undefined
  if (!targetAddress || !/^https?:$/.test(targetAddress.protocol) || !hosts.includes(targetAddress.host)) {
    return new Response('This host is not in VITE_RELAY_HOSTS', { status: 403 })
  }
  const { method } = request
  const body = method === 'GET' ? undefined : await request.arrayBuffer()
  try {
    // Uncompressed, because a compressed answer would come without its length.
    const headers = [
      ...pickHeaders(sentHeaderNames, request.headers),
      ['accept-encoding', 'identity'] as [string, string]
    ]
    const answer = await fetch(targetAddress, { method, headers, body, redirect: 'manual' })
    const { status } = answer
    const redirectAddress = answer.headers.get('location')
    if (redirectAddress && status >= 300 && status < 400) {
      // The browser follows the redirect through the relay, so the next host is checked too.
      const location = `?${encodeURIComponent(new URL(redirectAddress, targetAddress).href)}`
      return new Response(null, { status, headers: { location } })
    }
    const isCompressed = answer.headers.has('content-encoding')
    const headerNames = receivedHeaderNames.filter(name => name !== 'content-length' || !isCompressed)
    return new Response(answer.body, {
      status,
      headers: [...pickHeaders(headerNames, answer.headers), ...sandboxHeaders]
    })
  } catch {
    return new Response('No answer', { status: 502 })
  }
}

const pickHeaders = (headerNames: string[], headers: Headers) =>
  [...headers].filter(([name]) => headerNames.includes(name))
