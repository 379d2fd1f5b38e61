import { cbc } from '@noble/ciphers/aes.js'
import { bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { sampleOwnPartyKey, samplePartyKey, samplePartyVectorEnd } from '../../config/sample'
import { dayText } from '../dates'
import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf, refusedPage } from '../outsidePage'
import { diseases } from '../world/reference/data/cases'
import { partyItems } from '../world/reference/data/notices'

const partySites = [
  { path: 'garden', query: 'sn', key: samplePartyKey, title: '党建园地' },
  { path: 'hemiaotai', query: 'zhigonggh', key: sampleOwnPartyKey, title: '桐川党建' }
]

/** The decrypted number, '' if it was encrypted with another key or on another day. */
function staffNumber(hex: string, key: string, day: Date) {
  const vector = dayText(day).replaceAll('-', '') + samplePartyVectorEnd
  try {
    const text = bytesToUtf8(cbc(utf8ToBytes(key), utf8ToBytes(vector)).decrypt(hexToBytes(hex)))
    return /^\d+$/.test(text) ? text : ''
  } catch {
    return ''
  }
}

export default {
  party(request, { clock }, [path]) {
    const site = partySites.find(one => one.path === path)
    if (!site) return refusedPage('页面不存在')
    const { [site.query]: hex = '', item } = queryOf(request)
    const reader = staffNumber(hex, site.key, clock.now())
    if (!reader) return refusedPage('身份验证失败，请从应用重新进入')
    const shown = partyItems.find(({ id }) => id === item)
    if (shown) return outsidePage(shown.title, html`${shown.paragraphs.map(text => html`<p>${text}</p>`)}`)
    const links = partyItems.map(
      ({ id, title }) => html`<a href="?${site.query}=${hex}&item=${id}">${title}</a>`
    )
    return outsidePage(
      site.title,
      html`<p>工号${reader}，欢迎您。</p>
        <nav>${links}</nav>`
    )
  },

  medsearch(request) {
    const { wd = '' } = queryOf(request)
    const pairs = wd.match(/\p{Script=Han}{2}/gu) ?? []
    const hits = Object.entries(diseases)
      .filter(([name, texts]) => pairs.some(pair => (name + texts).includes(pair)))
      .map(([name, [, ...texts]]) => html`<p><b>${name}</b><br />${texts}</p>`)
    return outsidePage(
      '医学搜索',
      html`<p>“${wd}”：${hits.length}条结果</p>
        ${hits}`
    )
  }
} satisfies Record<string, OutsideService>
