import type { Controls } from './control'

type Remote<T> = {
  [K in keyof T]: T[K] extends (...args: infer A) => infer R ? (...args: A) => Promise<Awaited<R>> : never
}

export interface TestHospital extends Remote<Controls> {
  /** Where the hospital answers, with "/" at the end. */
  address: string
  /** The browser's fetch; in Node.js the hospital answers in the same process. */
  fetch: typeof fetch
}

/** Founds a hospital for one test file alone: `const hospital = await openHospital()`. */
export async function openHospital(): Promise<TestHospital> {
  const inBrowser = typeof window !== 'undefined'
  const origin = inBrowser ? location.origin : 'http://127.0.0.1'
  const address = `${origin}/hospital/test-${crypto.randomUUID()}/`
  const send = inBrowser ? fetch.bind(window) : await fetchInProcess()

  async function call(name: string, args: unknown[]) {
    const answer = await send(`${address}control`, { method: 'POST', body: JSON.stringify({ name, args }) })
    if (!answer.ok) throw new Error(await answer.text())
    return (await answer.json()).result
  }
  const own = { address, fetch: send }
  return new Proxy(own, {
    get: (target, name: string) =>
      name in target || name === 'then'
        ? target[name as keyof typeof own]
        : (...args: unknown[]) => call(name, args)
  }) as TestHospital
}

async function fetchInProcess(): Promise<typeof fetch> {
  const { answer } = await import('./answer')
  return async (input, init) => {
    const response = await answer(new Request(input, init))
    if (response.type === 'error') throw new TypeError('fetch failed')
    return response
  }
}
