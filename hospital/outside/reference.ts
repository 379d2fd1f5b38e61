import { cbc } from '@noble/ciphers/aes.js'
import { bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { sampleHospital0009PartyKey, samplePartyKey, samplePartyVectorEnd } from '../../config/sample'
import { dayText } from '../dates'
import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf, createRefusalPage } from '../outsidePage'
import { diseases } from '../world/reference/data/cases'
import { partyNotices } from '../world/reference/data/notices'

const partySites = [
  { path: 'garden', staffNumberField: 'sn', key: samplePartyKey, title: '党建园地' },
  { path: 'hemiaotai', staffNumberField: 'zhigonggh', key: sampleHospital0009PartyKey, title: '桐川党建' }
]

/** The decrypted number, '' if it was encrypted with another key or on another day. */
function decryptStaffNumber(encryptedNumber: string, key: string, day: Date) {
  const vector = dayText(day).replaceAll('-', '') + samplePartyVectorEnd
  try {
    const text = bytesToUtf8(cbc(utf8ToBytes(key), utf8ToBytes(vector)).decrypt(hexToBytes(encryptedNumber)))
    return /^\d+$/.test(text) ? text : ''
  } catch {
    return ''
  }
}

export default {
  party(request, { clock }, [path]) {
    const site = partySites.find(one => one.path === path)
    if (!site) return createRefusalPage('页面不存在')
    const { [site.staffNumberField]: encryptedNumber = '', item: noticeId } = queryOf(request)
    const readerStaffNumber = decryptStaffNumber(encryptedNumber, site.key, clock.now())
    if (!readerStaffNumber) return createRefusalPage('身份验证失败，请从应用重新进入')
    const chosenNotice = partyNotices.find(({ id }) => id === noticeId)
    if (chosenNotice)
      return createExternalPage(
        chosenNotice.title,
        html`${chosenNotice.paragraphs.map(text => html`<p>${text}</p>`)}`
      )
    const links = partyNotices.map(
      ({ id, title }) => html`<a href="?${site.staffNumberField}=${encryptedNumber}&item=${id}">${title}</a>`
    )
    return createExternalPage(
      site.title,
      html`<p>工号${readerStaffNumber}，欢迎您。</p>
        <nav>${links}</nav>`
    )
  },

  medsearch(request) {
    const { wd = '' } = queryOf(request)
    const characterPairs = wd.match(/\p{Script=Han}{2}/gu) ?? []
    const resultMarkup = Object.entries(diseases)
      .filter(([name, texts]) => characterPairs.some(pair => (name + texts).includes(pair)))
      .map(([name, [, ...texts]]) => html`<p><b>${name}</b><br />${texts}</p>`)
    return createExternalPage(
      '医学搜索',
      html`<p>“${wd}”：${resultMarkup.length}条结果</p>
        ${resultMarkup}`
    )
  }
} satisfies Record<string, ExternalService>
