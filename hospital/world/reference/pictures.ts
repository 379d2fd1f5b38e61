import { html } from '../../outsidePage'
import type { Context } from '../../service'
import type { ValueChart } from './data/cases'

type FileContext = Pick<Context, 'hospital' | 'addressOf'>

function storePicture({ hospital, addressOf }: FileContext, fileName: string, { text }: { text: string }) {
  const path = `files/reference/${fileName}.svg`
  hospital.files.set(path, { type: 'image/svg+xml', bytes: new TextEncoder().encode(text) })
  return addressOf(path)
}

/** Draws the course of a value and returns the picture's address. */
export function drawChart(context: FileContext, fileName: string, [title, values]: ValueChart) {
  const [lowestValue, highestValue] = [Math.min(...values), Math.max(...values)]
  const points = values.map((value, day) => [
    60 + day * 90,
    290 - ((value - lowestValue) / (highestValue - lowestValue)) * 190
  ])
  const pointLabels = points.map(
    ([x, y], day) =>
      html`<circle cx="${x}" cy="${y}" r="7" fill="#0688de" /><text x="${x}" y="${y - 16}"
          >${values[day]}</text
        ><text x="${x}" y="335">第${day + 1}天</text>`
  )
  return storePicture(
    context,
    fileName,
    html`<svg
      xmlns="http://www.w3.org/2000/svg"
      width="480"
      height="360"
      viewBox="0 0 480 360"
      font-size="18"
      text-anchor="middle"
    >
      <rect width="480" height="360" fill="#f4f9fd" />
      <text x="240" y="40" font-size="22">${title}</text>
      <polyline points="${points.join(' ')}" fill="none" stroke="#0688de" stroke-width="5" />
      ${pointLabels}
    </svg>`
  )
}

export const drawLogo = (context: FileContext, index: number, labelText: string) =>
  storePicture(
    context,
    `logo${index}-${labelText.codePointAt(0)}`,
    html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
      <rect width="40" height="40" rx="10" fill="hsl(${150 + index * 55} 55% 45%)" />
      <text x="20" y="27" font-size="20" text-anchor="middle" fill="#fff">${labelText[0]}</text>
    </svg>`
  )
