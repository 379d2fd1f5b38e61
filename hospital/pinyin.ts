const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** For each letter, the first character in pinyin order. */
const first = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨他穵夕丫帀']
const bySound = new Intl.Collator('zh-CN-u-co-pinyin')

/** Upper-case pinyin initials, as staff type them to search: "心血管内科" gives "XXGNK". */
export const pinyinInitials = (text: string) => [...text].map(initial).join('')

const cache = new Map<string, string>()

function initial(char: string) {
  if (!cache.has(char)) cache.set(char, find(char))
  return cache.get(char)!
}

function find(char: string) {
  if (/[a-z\d]/i.test(char)) return char.toUpperCase()
  if (!/\p{Script=Han}/u.test(char)) return ''
  const letter = first.findLastIndex(start => bySound.compare(start, char) <= 0)
  return letters[letter] ?? 'A'
}
