import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { request, type HttpAnswer } from '@/shell/http'
import { toUtf8 } from '@/shell/text'

/** The secret allows acting as any user of the chat, so no build of the app contains it. */
export interface ChatServer {
  address: string
  key: string
  secret: string
}

/**
 * Requests a user's details from the chat service's server API. Without its secret, returns a refusal.
 * Public API that no page here uses.
 */
export async function getRYUserMess(userId: string, server?: ChatServer): Promise<HttpAnswer> {
  if (!server?.secret) return { ok: false, code: 2, status: 0, body: '' }
  const nonce = String(Math.floor(Math.random() * 1_000_000))
  const timestamp = String(Date.now())
  const headers = {
    'RC-App-Key': server.key,
    'RC-Nonce': nonce,
    'RC-Timestamp': timestamp,
    'RC-Signature': bytesToHex(sha1(toUtf8(server.secret + nonce + timestamp))),
    'Content-Type': 'application/x-www-form-urlencoded'
  }
  return request({ url: `${server.address}/user/info.json`, headers, form: { userId }, timeout: 30 })
}
