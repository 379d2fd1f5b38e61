import { expect, test, vi } from 'vitest'
import { isAppOutdated } from './system'

const htmlWith = (script: string, title = '禾苗台') =>
  `<title>${title}</title><script type="module" src="${script}"></script>`

test.each<[string, boolean, () => Promise<Response>]>([
  ['the same', false, async () => new Response(htmlWith('/start-1.js'))],
  ['a newer one', true, async () => new Response(htmlWith('/start-2.js'))],
  ['the page of a gateway', false, async () => new Response(htmlWith('/sign-in.js', 'Wi-Fi'))],
  ['a server out of order', false, async () => new Response(htmlWith('/start-2.js'), { status: 502 })],
  ['a server out of reach', false, () => Promise.reject(new TypeError('Failed to fetch'))]
])('at the address of the app is %s: outdated %s', async (_, isOutdated, answer) => {
  // The title while there are unread messages.
  document.title = '(3) 禾苗台'
  for (const script of document.querySelectorAll('script[type=module][src]')) script.remove()
  document.head.insertAdjacentHTML('beforeend', '<script type="module" src="/start-1.js"></script>')
  vi.spyOn(window, 'fetch').mockImplementationOnce(answer)
  expect(await isAppOutdated()).toBe(isOutdated)
})
