import { shownAccounts } from './accounts'
import type { Hospital } from './hospital'
import { profileOf } from './institutions'
import { pushKinds } from './samplePushes'
import template from './tryOut.html?raw'

/** A page for sending pushes and chat messages to the sample accounts by hand. */
export function tryOutPage({ world }: Hospital): Response {
  const people = shownAccounts.map(({ phone, hospital, role }) => {
    const { id, name } = world.institution(hospital).staff.find(person => person.phone === phone)!
    return { id, name: `${phone} ${name}，${role}（${profileOf(hospital).name}）` }
  })
  const data = JSON.stringify({ people, kinds: pushKinds }).replaceAll('<', '\\u003c')
  return new Response(
    template.replace('{data}', () => data),
    {
      headers: { 'content-type': 'text/html; charset=utf-8' }
    }
  )
}
