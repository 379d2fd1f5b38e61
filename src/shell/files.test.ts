import { expect, test } from 'vitest'
import { files } from './files'

test('a path never leaves the area', async () => {
  for (const path of ['../a.txt', 'image/../../a.txt', '/a.txt', 'image\\a.txt', '..', '.', '']) {
    expect(await files.write(path, 'x')).toBe(false)
    expect([files.readText(path), files.exists(path), files.toLocalPath(path)]).toEqual(['', false, ''])
  }
})

test('files and folders come and go', async () => {
  await files.write('EmailAttachment/会议纪要.txt', '一')
  await files.write('./EmailAttachment//会议纪要.txt', '二')
  await files.write('EmailAttachment2/a.png', new Blob(['a']))
  expect(files.readText('EmailAttachment/会议纪要.txt')).toBe('二')
  expect(files.exists('EmailAttachment')).toBe(true)
  expect(await files.remove('EmailAttachment')).toBe(true)
  expect(await files.remove('EmailAttachment')).toBe(false)
  expect(files.readText('EmailAttachment/会议纪要.txt')).toBe('')
  expect(await (await files.read('EmailAttachment2/a.png'))?.text()).toBe('a')
})

test.each(['image/头像.png', 'cache/http%3A%2F%2Fa,b.png', 'a b?#&.txt'])('local path of %s', path => {
  const localPath = files.toLocalPath(path)
  expect(localPath).not.toMatch(/http|,/)
  expect(files.fromLocalPath(localPath)).toBe(path)
})

test.each(['', 'image/a.png', 'http://x/local/app/a.png', '/local/app/%', '/local/app/..%2Fa'])(
  '%j is no local path',
  address => expect(files.fromLocalPath(address)).toBe('')
)
