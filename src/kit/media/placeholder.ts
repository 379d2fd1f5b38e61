import placeholder from '../pictures/picture.svg'

/** For the `error` of a picture. */
export function showPlaceholder({ target }: Event): void {
  const image = target as HTMLImageElement
  if (image.getAttribute('src') !== placeholder) image.src = placeholder
}
