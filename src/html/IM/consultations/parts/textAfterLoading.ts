/**
 * A field's text once the patient has loaded. What the user typed before replaces the text that the form opened with,
 * and is added to a restored draft.
 */
export function textAfterLoading(initialText: string, typedText: string, loadedText: string): string {
  if (!typedText || typedText === initialText) return loadedText
  const isAlreadyIncluded = loadedText === initialText || typedText.includes(loadedText)
  return isAlreadyIncluded ? typedText : `${loadedText}\n${typedText}`
}
