import '@/kit/look.css'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { growTextAreas } from './textAreas'
import './shell.css'

test('a text area grows with its text, typed or set, where the browser lacks `field-sizing`', async () => {
  const [area, model] = [0, 1].map(() => document.body.appendChild(document.createElement('textarea')))
  area.style.setProperty('field-sizing', 'fixed')
  vi.spyOn(CSS, 'supports').mockReturnValue(false)
  growTextAreas()
  const fits = async (text: string) => {
    model.defaultValue = text
    await expect.poll(() => area.offsetHeight).toBe(model.offsetHeight)
  }

  const text = '\n对青霉素过敏，曾有过敏性休克。'.repeat(9)
  area.style.display = 'none'
  area.value = text
  await new Promise(requestAnimationFrame)
  area.style.display = ''
  await fits(text)
  await userEvent.type(area, text)
  await fits(text + text)
  area.value = ''
  await fits('')
})
