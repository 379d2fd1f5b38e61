import { expect, test } from 'vitest'
import { pinyinInitials } from './pinyin'

test('the first and the last syllable of each letter are found', () => {
  const chars = '阿奥八布擦错大多额二发附嘎过哈活基俊卡扩拉落妈目拿诺哦偶爬普七群然若撒所他拖挖物西寻呀晕杂做'
  expect(pinyinInitials(chars)).toBe('AABBCCDDEEFFGGHHJJKKLLMMNNOOPPQQRRSSTTWWXXYYZZ')
  expect(pinyinInitials('ICU 二病区（东）')).toBe('ICUEBQD')
})
