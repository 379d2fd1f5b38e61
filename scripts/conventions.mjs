// What the linter can't see: imports between pages, the reach of styles, comparisons in templates, unawaited saves.
import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { mapPagesToFiles } from './areas.mjs'

/** @param {string} file */
const areaOf = file => /^src\/html\/([A-Z]\w*)\//.exec(file)?.[1]

/** @type {[rule: string, isBroken: (line: string, file: string, previousLine: string) => boolean][]} */
const conventionRules = [
  [
    'Pages never import each other, only from a folder `parts` of their own area.',
    (line, file) => {
      const [, importPath] = /(?:from |import\()'(\.[^']*|@\/html\/[^']*)'/.exec(line) ?? []
      if (!importPath || !file.startsWith('src/html/')) return false
      const targetPath = posix.join(posix.dirname(file), importPath)
      return (
        importPath.startsWith('@') || !targetPath.includes('/parts/') || areaOf(targetPath) !== areaOf(file)
      )
    }
  ],
  ['The styles of a page are scoped.', (line, file) => line === '<style>' && file.startsWith('src/html/')],
  [
    'A service sends 1 or "1": compare its fields with `equals`.',
    // The service's fields begin with a capital. `CS_...` and `DangQianYe` are the app's own.
    line => /(?<![\w$])(?!CS_|DangQianYe)[A-Z]\w*[a-zA-Z]('\))? [!=]==? '?-?\d+'?(?![\d.])/.test(line)
  ],
  [
    'Without `await` whatever follows a request happens also when the hospital refuses.',
    (line, _, previousLine) =>
      /(if \(|&& |\|\| |!)\(?(\w+\.)?(post|postForCode|postSave|postList|upload)\b(<[^>]*>)?\(/.test(line) ||
      // A save that is a statement of its own, or whose promise is taken for its answer.
      (/(^\s+|= )(\w+\.)?(post|postForCode|postSave|upload)\b(<[^>]*>)?\('(?!YLT|Get|List|Exist)/.test(
        line
      ) &&
        !/(=>|[[(,])$/.test(previousLine))
  ],
  [
    'What follows a save happens also when the hospital refuses: look at its answer. `void (await ...)` says that none is needed.',
    line =>
      /^\s*await (\w+\.)?(post|postForCode|postSave|upload)\b(<[^>]*>)?\('(?!YLT|Get|List|Exist)/.test(line)
  ],
  [
    "`toISOString` gives yesterday's date until 8 o'clock in China: take the day from `getCurrentDate`.",
    line => /toISOString\(\)\.(slice\(0|split|substr)/.test(line)
  ]
]

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map(file => `src/${file.replaceAll('\\', '/')}`)
  .filter(file => /(?<!\.test)\.(ts|vue)$/.test(file))

mapPagesToFiles()
for (const file of files) {
  const lines = readFileSync(file, 'utf8').split(/\r?\n/)
  for (const [index, line] of lines.entries()) {
    for (const [rule] of conventionRules.filter(([, isBroken]) =>
      isBroken(line, file, lines[index - 1] ?? '')
    )) {
      console.error(`${file}:${index + 1}: ${rule}`)
      process.exitCode = 1
    }
  }
}
