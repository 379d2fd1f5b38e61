import { readFileSync } from 'node:fs'

/** Settings that every hospital needs. */
const needed = ['VITE_SERVICE', 'VITE_SECOND_SERVICE', 'VITE_LIVE', 'VITE_SIGN_KEY', 'VITE_SIGN_VECTOR']

/** @type {[RegExp, string]} */
const sixteen = [
  /^[\x20-\x7e]{16}$/,
  '16 ASCII characters, in quotes if "#" is among them, with "\\$" for "$"'
]
/** @type {[RegExp, string]} */
const base = [/^(https?:\/)?\/.*\/$/, 'an address or a path from "/", with "/" at its end']
/** @type {[RegExp, string]} */
const address = [/^(https?:\/)?\/./, 'an address or a path from "/"']
/** @type {[RegExp, string]} */
const safeBase = [/^(https:\/)?\/.*\/$/, 'an https address or a path from "/", with "/" at its end']

/**
 * Whether the app can read the list of staff who need approval to use patients' data. A doctor whose entry it can't
 * read would need no approval.
 * @param {string} text
 */
function isStaffByHospital(text) {
  const isReadable = (/** @type {[string, unknown]} */ [hospital, staff]) =>
    /^\w+$/.test(hospital) && typeof staff === 'string' && /^(\*|[\w\s,，-]*)$/.test(staff)
  try {
    return /^\s*{/.test(text) && Object.entries(JSON.parse(text)).every(isReadable)
  } catch {
    return false
  }
}

/**
 * The format of each setting. A wrong value would fail only on the phone, and without a message.
 * @type {Record<string, [{ test(value: string): boolean }, string]>}
 */
const formats = {
  VITE_SERVICE: base,
  VITE_SECOND_SERVICE: base,
  VITE_LIVE: [/^((http|ws)s?:\/)?\/./, 'an address or a path from "/"'],
  VITE_RELAY_HOSTS: [
    /^(?!.*:(80|443)([\s,]|$))[a-z\d_.:[\]\s,-]*$/,
    'hosts in lower case, separated by ",", without "https://" and the ports 80 and 443'
  ],
  VITE_CERTIFICATE_AUTHORITY: base,
  VITE_FILM_VIEWER: base,
  VITE_FIXED_FILM_VIEWER: address,
  VITE_TEMPERATURE_CHART: address,
  VITE_NURSING_RECORD: base,
  VITE_CARD_RECOGNITION: base,
  VITE_MAIL_ATTACHMENTS: base,
  VITE_SLIDE_PICTURES: base,
  VITE_DOCTOR_HEADS: base,
  VITE_INQUIRY_PICTURES: safeBase,
  VITE_E_SIGNATURE: base,
  VITE_WENZHEN_TOKEN_URL: address,
  VITE_WENZHEN_URL: address,
  VITE_DRG_PAGE: base,
  VITE_BI_SERVER: base,
  VITE_BI_REGISTRATIONS: address,
  VITE_MODULE_ORIGINS: [/^([\s,]*https?:\/\/[^\s,;，；、]+)+[\s,]*$/, 'addresses separated by ","'],
  VITE_DECISION_SUPPORT: safeBase,
  VITE_PARTY_SITE: base,
  VITE_OWN_PARTY_SITE: base,
  VITE_MEDICAL_SEARCH: base,
  VITE_SHUJUSP_GONGHAO: [{ test: isStaffByHospital }, 'JSON as {"0011":"*","0103":"1003,1004"}'],
  VITE_SIGN_KEY: sixteen,
  VITE_SIGN_VECTOR: sixteen,
  VITE_FIELD_KEY: [/^[A-Z\d]{16}$/, '16 upper-case letters and digits'],
  VITE_CERTIFICATE_PIN: [/^\d{6}$/, '6 digits'],
  VITE_EMBEDDED_KEY: sixteen,
  VITE_EMBEDDED_VECTOR: sixteen,
  VITE_PARTY_KEY: sixteen,
  VITE_OWN_PARTY_KEY: sixteen,
  VITE_PARTY_VECTOR_END: [/^[\x20-\x7e]{8}$/, '8 ASCII characters'],
  VITE_SERVICE_ACCESS_CODE: [/^\d{10}$/, '10 digits']
}

/** What is wrong with the settings of a build, if anything. @param {Record<string, string | undefined>} env */
export const faultsIn = env =>
  Object.entries(formats)
    .filter(([name, [format]]) => env[name] && !format.test(env[name]))
    .map(([name, [, text]]) => `${name} must be ${text}`)

function checkPackageConfig() {
  const text = readFileSync(new URL('../public/config.txt', import.meta.url), 'utf8')
  try {
    JSON.parse(text.replace('\ufeff', ''))
  } catch (error) {
    throw new Error(`public/config.txt: ${error}`)
  }
}

/**
 * Stops a build whose settings can't work. For a real service, it lists the settings still at their sample values.
 * @returns {import('vite').Plugin}
 */
export function checkedSettings() {
  /** @type {import('vite').ResolvedConfig} */
  let config
  return {
    name: 'checked-settings',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
      const faults = faultsIn(config.env)
      if (faults.length) throw new Error(faults.join('\n'))
      checkPackageConfig()
    },
    // Printed below the long list of files, where it is noticed.
    closeBundle() {
      const { env, logger, isProduction } = config
      if (!isProduction)
        logger.warn(
          'NODE_ENV makes this a debug build, which uses the test service named in public/wgt/common.txt.'
        )
      const source = readFileSync(new URL('../src/script/settings.ts', import.meta.url), 'utf8')
      const isKnown = (/** @type {string} */ name) => name in formats || source.includes(`env.${name} `)
      const unknown = Object.keys(env).filter(name => name.startsWith('VITE_') && !isKnown(name))
      if (unknown.length) logger.warn(`No such setting: ${unknown.join(', ')}`)
      if (!env.VITE_SERVICE)
        return logger.info(
          'VITE_SERVICE is not set: for the local hospital only. .env.local must be UTF-8 without BOM.'
        )
      const plain = Object.keys(formats).filter(name => /\b(http|ws):/.test(env[name] ?? ''))
      if (plain.length)
        logger.warn(
          `Browsers block these addresses without https, unless the app reads them through the relay: ${plain.join(', ')}`
        )
      const names = new Set([...source.matchAll(/env\.(VITE_\w+)\s+(?:\|\||\?)/g)].map(([, name]) => name))
      const unset = [...names].filter(name => !env[name])
      const missing = unset.filter(name => needed.includes(name))
      const others = unset.filter(name => !needed.includes(name))
      if (missing.length) logger.warn(`Not set, and no hospital works without: ${missing.join(', ')}`)
      if (others.length)
        logger.warn(`At sample values, each to be set if the hospital uses it:\n  ${others.join('\n  ')}`)
    }
  }
}
