import { expect, test, vi } from 'vitest'
import { latestOnly } from './latestOnly'
import { oneAtATime, createStepRunner } from './oneAtATime'

test('taps during a save do nothing; a failed save can be repeated, one that was ended cannot', async () => {
  let failSave = (_: Error) => {}
  const run = vi.fn(() => new Promise((_, reject) => (failSave = reject)))
  const save = oneAtATime(run)
  const firstSave = save()
  expect(save.busy).toBe(true)
  expect(await save()).toBeUndefined()
  failSave(new Error('failed'))
  await expect(firstSave).rejects.toThrow('failed')
  expect(save.busy).toBe(false)
  const secondSave = save()
  failSave(new Error('failed again'))
  await expect(secondSave).rejects.toThrow()
  save.end()
  void save()
  expect([run.mock.calls.length, save.busy]).toEqual([2, true])
})

test('a save in two steps repeats only the step that failed', async () => {
  const book = vi.fn().mockResolvedValue({ YuYueH: 7 })
  const confirm = vi.fn().mockResolvedValueOnce(undefined).mockResolvedValue('ok')
  const step = createStepRunner()
  const save = async () => {
    const booking = await step('book', book)
    return step('confirm', () => confirm(booking))
  }
  expect([await save(), await save()]).toEqual([undefined, 'ok'])
  expect(book).toHaveBeenCalledOnce()
  expect(confirm.mock.calls).toEqual([[{ YuYueH: 7 }], [{ YuYueH: 7 }]])
  step.reset()
  await save()
  expect(book).toHaveBeenCalledTimes(2)
})

test('only the newest load resolves', async () => {
  const resolvers: ((rows: string) => void)[] = []
  const load = latestOnly((_text: string) => new Promise<string>(resolve => resolvers.push(resolve)))
  const received: string[] = []
  for (const text of ['王', '王芳']) void load(text).then(rows => received.push(rows))
  resolvers[1]('rows of 王芳')
  resolvers[0]('rows of 王')
  await expect.poll(() => received).toEqual(['rows of 王芳'])
})
