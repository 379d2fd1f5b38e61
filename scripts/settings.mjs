import { readFileSync } from 'node:fs'

/** Settings that every hospital needs. */
const requiredNames = [
  'VITE_SERVICE',
  'VITE_SECOND_SERVICE',
  'VITE_LIVE',
  'VITE_SIGN_KEY',
  'VITE_SIGN_VECTOR'
]

/** @type {[RegExp, string]} */
const sixteenCharacters = [
  /^[\x20-\x7e]{16}$/,
  '16 ASCII characters, in quotes if "#" is among them, with "\\$" for "$"'
]
/** @type {[RegExp, string]} */
const folderAddress = [/^(https?:\/)?\/.*\/$/, 'an address or a path from "/", with "/" at its end']
/** @type {[RegExp, string]} */
const anyAddress = [/^(https?:\/)?\/./, 'an address or a path from "/"']
/** @type {[RegExp, string]} */
const secureFolderAddress = [
  /^(https:\/)?\/.*\/$/,
  'an https address or a path from "/", with "/" at its end'
]

/**
 * Whether the app can read the list of staff who need approval to use patients' data. A doctor whose entry it can't
 * read would need no approval.
 * @param {string} text
 */
function isReadableStaffList(text) {
  const isReadableEntry = (/** @type {[string, unknown]} */ [hospitalId, staff]) =>
    /^\w+$/.test(hospitalId) && typeof staff === 'string' && /^(\*|[\w\s,，-]*)$/.test(staff)
  try {
    return /^\s*{/.test(text) && Object.entries(JSON.parse(text)).every(isReadableEntry)
  } catch {
    return false
  }
}

/**
 * The format of each setting. A wrong value would fail only on the phone, and without a message.
 * @type {Record<string, [{ test(value: string): boolean }, string]>}
 */
const formatBySetting = {
  VITE_SERVICE: folderAddress,
  VITE_SECOND_SERVICE: folderAddress,
  VITE_LIVE: [/^((http|ws)s?:\/)?\/./, 'an address or a path from "/"'],
  VITE_RELAY_HOSTS: [
    /^(?!.*:(80|443)([\s,]|$))[a-z\d_.:[\]\s,-]*$/,
    'hosts in lower case, separated by ",", without "https://" and the ports 80 and 443'
  ],
  VITE_CERTIFICATE_AUTHORITY: folderAddress,
  VITE_FILM_VIEWER: folderAddress,
  VITE_FIXED_FILM_VIEWER: anyAddress,
  VITE_TEMPERATURE_CHART: anyAddress,
  VITE_NURSING_RECORD: folderAddress,
  VITE_CARD_RECOGNITION: folderAddress,
  VITE_MAIL_ATTACHMENTS: folderAddress,
  VITE_SLIDE_PICTURES: folderAddress,
  VITE_DOCTOR_HEADS: folderAddress,
  VITE_INQUIRY_PICTURES: secureFolderAddress,
  VITE_E_SIGNATURE: folderAddress,
  VITE_WENZHEN_TOKEN_URL: anyAddress,
  VITE_WENZHEN_URL: anyAddress,
  VITE_DRG_PAGE: folderAddress,
  VITE_BI_SERVER: folderAddress,
  VITE_BI_REGISTRATIONS: anyAddress,
  VITE_MODULE_ORIGINS: [/^([\s,]*https?:\/\/[^\s,;，；、]+)+[\s,]*$/, 'addresses separated by ","'],
  VITE_DECISION_SUPPORT: secureFolderAddress,
  VITE_PARTY_SITE: folderAddress,
  VITE_OWN_PARTY_SITE: folderAddress,
  VITE_MEDICAL_SEARCH: folderAddress,
  VITE_SHUJUSP_GONGHAO: [{ test: isReadableStaffList }, 'JSON as {"0011":"*","0103":"1003,1004"}'],
  VITE_SIGN_KEY: sixteenCharacters,
  VITE_SIGN_VECTOR: sixteenCharacters,
  VITE_FIELD_KEY: [/^[A-Z\d]{16}$/, '16 upper-case letters and digits'],
  VITE_CERTIFICATE_PIN: [/^\d{6}$/, '6 digits'],
  VITE_EMBEDDED_KEY: sixteenCharacters,
  VITE_EMBEDDED_VECTOR: sixteenCharacters,
  VITE_PARTY_KEY: sixteenCharacters,
  VITE_OWN_PARTY_KEY: sixteenCharacters,
  VITE_PARTY_VECTOR_END: [/^[\x20-\x7e]{8}$/, '8 ASCII characters'],
  VITE_SERVICE_ACCESS_CODE: [/^\d{10}$/, '10 digits']
}

/** What is wrong with the settings of a build, if anything. @param {Record<string, string | undefined>} env */
export const findSettingFaults = env =>
  Object.entries(formatBySetting)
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
export function settingsCheckPlugin() {
  /** @type {import('vite').ResolvedConfig} */
  let config
  return {
    name: 'checked-settings',
    apply: 'build',
    configResolved(resolvedConfig) {
      config = resolvedConfig
      const faults = findSettingFaults(config.env)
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
      const isKnown = (/** @type {string} */ name) =>
        name in formatBySetting || source.includes(`env.${name} `)
      const unknownNames = Object.keys(env).filter(name => name.startsWith('VITE_') && !isKnown(name))
      if (unknownNames.length) logger.warn(`No such setting: ${unknownNames.join(', ')}`)
      if (!env.VITE_SERVICE)
        return logger.info(
          'VITE_SERVICE is not set: for the local hospital only. .env.local must be UTF-8 without BOM.'
        )
      const unencryptedNames = Object.keys(formatBySetting).filter(name =>
        /\b(http|ws):/.test(env[name] ?? '')
      )
      if (unencryptedNames.length)
        logger.warn(
          `Browsers block these addresses without https, unless the app reads them through the relay: ${unencryptedNames.join(', ')}`
        )
      const settingNames = new Set(
        [...source.matchAll(/env\.(VITE_\w+)\s+(?:\|\||\?)/g)].map(([, name]) => name)
      )
      const unsetNames = [...settingNames].filter(name => !env[name])
      const missingNames = unsetNames.filter(name => requiredNames.includes(name))
      const sampleValueNames = unsetNames.filter(name => !requiredNames.includes(name))
      if (missingNames.length)
        logger.warn(`Not set, and no hospital works without: ${missingNames.join(', ')}`)
      if (sampleValueNames.length)
        logger.warn(
          `At sample values, each to be set if the hospital uses it:\n  ${sampleValueNames.join('\n  ')}`
        )
    }
  }
}
