/** Made by `html`, which does not escape it again. */
class Markup {
  constructor(readonly text: string) {}
}

function toMarkup(value: unknown): string {
  if (value instanceof Markup) return value.text
  if (Array.isArray(value)) return value.map(toMarkup).join('')
  return String(value ?? '').replace(/[&<>"']/g, char => `&#${char.charCodeAt(0)};`)
}

/** Makes markup. Values are escaped, unless `html` has made them too. Lists are joined. */
export const html = (parts: TemplateStringsArray, ...values: unknown[]) =>
  new Markup(parts.reduce((text, part, index) => text + toMarkup(values[index - 1]) + part))

export const createTable = (headings: string[], rows: unknown[][]) =>
  html`<table border="1" cellpadding="6">
    <tr>
      ${headings.map(heading => html`<th>${heading}</th>`)}
    </tr>
    ${rows.map(
      row =>
        html`<tr>
          ${row.map(cell => html`<td>${cell}</td>`)}
        </tr>`
    )}
  </table>`

const pageStyle = new Markup(`
  body { margin: 0; padding: 16px; color: #333; font: 15px/1.6 sans-serif }
  h1 { margin: 0 0 12px; font-size: 18px }
  a { color: #0670b8; text-decoration: none }
  nav a { display: block; padding: 10px 0; border-bottom: 1px solid #e3e6ea }
  table { width: 100%; border-collapse: collapse; border-color: #e3e6ea; font-size: 14px }
  th { background: #f5f7f9; font-weight: normal }
  svg, iframe { width: 100%; border: 0 }`)

export function createExternalPage(title: string, body: Markup, status = 200) {
  const { text } = html`<!doctype html>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <style>
      ${pageStyle}
    </style>
    <h1>${title}</h1>
    ${body}`
  return new Response(text, { status, headers: { 'content-type': 'text/html; charset=utf-8' } })
}

export const createRefusalPage = (reason: string) =>
  createExternalPage('无法访问', html`<p>${reason}</p>`, 403)

export const queryOf = (request: Request): Record<string, string | undefined> =>
  Object.fromEntries(new URL(request.url).searchParams)
