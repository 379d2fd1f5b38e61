import placeholder from '../pictures/picture.svg'

/** An `error` listener for pictures. */
export function showPlaceholder({ target }: Event): void {
  const image = target as HTMLImageElement
  if (image.getAttribute('src') !== placeholder) image.src = placeholder
}
