import { html } from '../../outsidePage'
import type { Context } from '../../service'
import type { Course } from './data/cases'

type Store = Pick<Context, 'hospital' | 'address'>

function keep({ hospital, address }: Store, name: string, { text }: { text: string }) {
  const path = `files/reference/${name}.svg`
  hospital.files.set(path, { type: 'image/svg+xml', bytes: new TextEncoder().encode(text) })
  return address(path)
}

/** Draws the course of a value and returns the picture's address. */
export function coursePicture(store: Store, name: string, [title, values]: Course) {
  const [low, high] = [Math.min(...values), Math.max(...values)]
  const points = values.map((value, day) => [60 + day * 90, 290 - ((value - low) / (high - low)) * 190])
  const marks = points.map(
    ([x, y], day) =>
      html`<circle cx="${x}" cy="${y}" r="7" fill="#0688de" /><text x="${x}" y="${y - 16}"
          >${values[day]}</text
        ><text x="${x}" y="335">第${day + 1}天</text>`
  )
  return keep(
    store,
    name,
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
      ${marks}
    </svg>`
  )
}

export const logoPicture = (store: Store, index: number, name: string) =>
  keep(
    store,
    `logo${index}-${name.codePointAt(0)}`,
    html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
      <rect width="40" height="40" rx="10" fill="hsl(${150 + index * 55} 55% 45%)" />
      <text x="20" y="27" font-size="20" text-anchor="middle" fill="#fff">${name[0]}</text>
    </svg>`
  )
