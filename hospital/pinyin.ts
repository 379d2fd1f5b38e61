const initialLetters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** For each letter, the first character in pinyin order. */
const firstCharacters = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨他穵夕丫帀']
const pinyinCollator = new Intl.Collator('zh-CN-u-co-pinyin')

/** Upper-case pinyin initials, as staff type them to search: "心血管内科" gives "XXGNK". */
export const pinyinInitials = (text: string) => [...text].map(initialOf).join('')

const initialByCharacter = new Map<string, string>()

function initialOf(char: string) {
  if (!initialByCharacter.has(char)) initialByCharacter.set(char, findInitial(char))
  return initialByCharacter.get(char)!
}

function findInitial(char: string) {
  if (/[a-z\d]/i.test(char)) return char.toUpperCase()
  if (!/\p{Script=Han}/u.test(char)) return ''
  const letterIndex = firstCharacters.findLastIndex(
    firstCharacter => pinyinCollator.compare(firstCharacter, char) <= 0
  )
  return initialLetters[letterIndex] ?? 'A'
}
