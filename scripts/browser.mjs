import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { pathToFileURL } from 'node:url'

/** The browser without windows comes first, because it takes a fraction of the time. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome'
]
const macApps = ['Google Chrome', 'Chromium'].map(app => `/Applications/${app}.app/Contents/MacOS/${app}`)
const windowsApps = ['Google/Chrome/Application/chrome', 'Microsoft/Edge/Application/msedge'].flatMap(app =>
  ['ProgramFiles', 'ProgramFiles(x86)', 'LocalAppData'].map(folder => `${process.env[folder]}/${app}.exe`)
)

/** Keep the browser from sending requests of its own. */
export const browserFlags = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-quic',
  '--disable-sync',
  '--no-first-run'
]

/**
 * The installed Chromium, Chrome or Edge: `CHROMIUM_PATH`, else the first one on PATH or in the usual folders of macOS
 * and Windows; undefined when there is none.
 * `whole` prefers a browser with windows, as users have it.
 */
export function findBrowser({ whole = false } = {}) {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean)
  const [slim, ...others] = names
  const order = whole ? [...others, slim] : names
  const places = order.flatMap(name => folders.map(folder => join(folder, name)))
  return [...places, ...macApps, ...windowsApps].find(isProgram)
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** @param {string} command */
export function has(command) {
  return (process.env.PATH ?? '').split(delimiter).some(folder => isProgram(join(folder, command)))
}

/** Whether Playwright has a browser of its own, which this script may have installed before. */
async function hasOwn() {
  const { chromium } = await import('playwright')
  return isProgram(chromium.executablePath())
}

/** Tries several ways until one works, because not every system has every package. */
function install() {
  /** @param {string[]} words */
  const run = (...words) => {
    try {
      execFileSync(words[0], words.slice(1), { stdio: 'inherit' })
      return true
    } catch {
      return false
    }
  }
  // Run by Node.js, because `npx` is a script on Windows, which `execFileSync` can't start.
  const playwright = 'node_modules/playwright/cli.js'
  /** @param {string} name */
  const add = name => run('apt-get', 'install', '-y', '--no-install-recommends', name)
  if (process.getuid?.() === 0 && has('apt-get')) {
    run('apt-get', 'update')
    add('fonts-noto-cjk')
    // Only the first two names, because the package `chromium-browser`, where it still exists, only leads to another
    // store.
    for (const name of names.slice(0, 2)) if (add(name)) return true
    run(process.execPath, playwright, 'install-deps', 'chromium')
  }
  return run(process.execPath, playwright, 'install', 'chromium')
}

const isRun = import.meta.url === pathToFileURL(process.argv[1] ?? '').href
if (isRun && !findBrowser() && !(await hasOwn()) && !install()) {
  console.error('The tests need Chromium or Chrome: install one, or name it in CHROMIUM_PATH.')
  process.exitCode = 1
}
