// Outside services that let no browser page read their answers are asked by this server instead.

const configured = (process.env.VITE_RELAY_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)
const sent = ['accept', 'authorization', 'content-type', 'if-range', 'range']
const received = ['content-length', 'content-range', 'content-type', 'etag', 'last-modified']
/** What is relayed comes from the app's own origin: opened as a page, it must not run as the app. */
const harmless: [string, string][] = [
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
    // As it lies there: a packed answer would come without its length.
    const headers = [...only(sent, request.headers), ['accept-encoding', 'identity'] as [string, string]]
    const answer = await fetch(target, { method, headers, body, redirect: 'manual' })
    const { status } = answer
    const next = answer.headers.get('location')
    if (next && status >= 300 && status < 400) {
      // The browser follows through here, so the next host is checked like the first.
      const location = `?${encodeURIComponent(new URL(next, target).href)}`
      return new Response(null, { status, headers: { location } })
    }
    const isPacked = answer.headers.has('content-encoding')
    const kept = received.filter(name => name !== 'content-length' || !isPacked)
    return new Response(answer.body, { status, headers: [...only(kept, answer.headers), ...harmless] })
  } catch {
    return new Response('No answer', { status: 502 })
  }
}

const only = (names: string[], headers: Headers) => [...headers].filter(([name]) => names.includes(name))
