import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { pathToFileURL } from 'node:url'

/** The browser without windows comes first, because it takes a fraction of the time. */
const browserNames = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome'
]
const macPaths = ['Google Chrome', 'Chromium'].map(app => `/Applications/${app}.app/Contents/MacOS/${app}`)
const windowsPaths = ['Google/Chrome/Application/chrome', 'Microsoft/Edge/Application/msedge'].flatMap(app =>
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
 * `withWindows` prefers a browser with windows, as users have it.
 */
export function findBrowser({ withWindows = false } = {}) {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean)
  const [headlessName, ...otherNames] = browserNames
  const orderedNames = withWindows ? [...otherNames, headlessName] : browserNames
  const possiblePaths = orderedNames.flatMap(name => folders.map(folder => join(folder, name)))
  return [...possiblePaths, ...macPaths, ...windowsPaths].find(isProgram)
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
export function hasCommand(command) {
  return (process.env.PATH ?? '').split(delimiter).some(folder => isProgram(join(folder, command)))
}

/** Whether Playwright has a browser of its own, which this script may have installed before. */
async function hasPlaywrightBrowser() {
  const { chromium } = await import('playwright')
  return isProgram(chromium.executablePath())
}

/** Tries several ways until one works, because not every system has every package. */
function installBrowser() {
  /** @param {string[]} commandWords */
  const runCommand = (...commandWords) => {
    try {
      execFileSync(commandWords[0], commandWords.slice(1), { stdio: 'inherit' })
      return true
    } catch {
      return false
    }
  }
  // Run by Node.js, because `npx` is a script on Windows, which `execFileSync` can't start.
  const playwrightCliPath = 'node_modules/playwright/cli.js'
  /** @param {string} name */
  const installPackage = name => runCommand('apt-get', 'install', '-y', '--no-install-recommends', name)
  if (process.getuid?.() === 0 && hasCommand('apt-get')) {
    runCommand('apt-get', 'update')
    installPackage('fonts-noto-cjk')
    // Only the first two names, because the package `chromium-browser`, where it still exists, only leads to another
    // store.
    for (const name of browserNames.slice(0, 2)) if (installPackage(name)) return true
    runCommand(process.execPath, playwrightCliPath, 'install-deps', 'chromium')
  }
  return runCommand(process.execPath, playwrightCliPath, 'install', 'chromium')
}

const isMainModule = import.meta.url === pathToFileURL(process.argv[1] ?? '').href
if (isMainModule && !findBrowser() && !(await hasPlaywrightBrowser()) && !installBrowser()) {
  console.error('The tests need Chromium or Chrome: install one, or name it in CHROMIUM_PATH.')
  process.exitCode = 1
}
