// Passes on requests to outside services that don't let a browser page read their answers.

const configured = (process.env.VITE_RELAY_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)
const sentHeaders = ['accept', 'authorization', 'content-type', 'if-range', 'range']
const receivedHeaders = ['content-length', 'content-range', 'content-type', 'etag', 'last-modified']
/** A relayed answer has the app's own origin. Opened as a page, it must not act as the app. */
const sandboxHeaders: [string, string][] = [
  ['content-security-policy', "sandbox; default-src 'none'"],
  ['x-content-type-options', 'nosniff']
]

/** Answers `/relay?<address>`, the address percent-encoded, for the configured hosts only. */
export async function relay(request: Request, hosts = configured): Promise<Response> {
  const address = decodeURIComponent(new URL(request.url).search.slice(1))
  const target = URL.canParse(address) ? new URL(address) : undefined
  if (!target || !/^https?:$/.test(target.protocol) || !hosts.includes(target.host)) {
    return new Response('This host is not in VITE_RELAY_HOSTS', { status: 403 })
  }
  const { method } = request
  const body = method === 'GET' ? undefined : await request.arrayBuffer()
  try {
    // Uncompressed, because a compressed answer would come without its length.
    const headers = [
      ...pick(sentHeaders, request.headers),
      ['accept-encoding', 'identity'] as [string, string]
    ]
    const answer = await fetch(target, { method, headers, body, redirect: 'manual' })
    const { status } = answer
    const next = answer.headers.get('location')
    if (next && status >= 300 && status < 400) {
      // The browser follows the redirect through the relay, so the next host is checked too.
      const location = `?${encodeURIComponent(new URL(next, target).href)}`
      return new Response(null, { status, headers: { location } })
    }
    const isCompressed = answer.headers.has('content-encoding')
    const names = receivedHeaders.filter(name => name !== 'content-length' || !isCompressed)
    return new Response(answer.body, { status, headers: [...pick(names, answer.headers), ...sandboxHeaders] })
  } catch {
    return new Response('No answer', { status: 502 })
  }
}

const pick = (names: string[], headers: Headers) => [...headers].filter(([name]) => names.includes(name))
