import '@/kit/look.css'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { growTextAreas } from './textAreas'
import './shell.css'

test('a text area grows with its text, typed or set, where the browser lacks `field-sizing`', async () => {
  const [textArea, referenceArea] = [0, 1].map(() =>
    document.body.appendChild(document.createElement('textarea'))
  )
  textArea.style.setProperty('field-sizing', 'fixed')
  vi.spyOn(CSS, 'supports').mockReturnValue(false)
  growTextAreas()
  const fits = async (text: string) => {
    referenceArea.defaultValue = text
    await expect.poll(() => textArea.offsetHeight).toBe(referenceArea.offsetHeight)
  }

  const text = '\n对青霉素过敏，曾有过敏性休克。'.repeat(9)
  textArea.style.display = 'none'
  textArea.value = text
  await new Promise(requestAnimationFrame)
  textArea.style.display = ''
  await fits(text)
  await userEvent.type(textArea, text)
  await fits(text + text)
  textArea.value = ''
  await fits('')
})
