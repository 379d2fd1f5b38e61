import { printedAccounts } from './accounts'
import type { Hospital } from './hospital'
import { institutionProfileOf } from './institutions'
import { pushKinds } from './samplePushes'
import template from './tryOut.html?raw'

/** A page for sending pushes and chat messages to the sample accounts by hand. */
export function createTryOutPage({ world }: Hospital): Response {
  const people = printedAccounts.map(({ phone, hospitalId, role }) => {
    const { id, name } = world.institution(hospitalId).staff.find(person => person.phone === phone)!
    return { id, label: `${phone} ${name}，${role}（${institutionProfileOf(hospitalId).name}）` }
  })
  const dataText = JSON.stringify({ people, kinds: pushKinds }).replaceAll('<', '\\u003c')
  return new Response(
    template.replace('{data}', () => dataText),
    {
      headers: { 'content-type': 'text/html; charset=utf-8' }
    }
  )
}
