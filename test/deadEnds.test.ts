// Pages and actions are named by texts, so the compiler can't tell when one of them leads nowhere.
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { getMoKuaiUrl } from '@/kit/modules/modules'
import { getActionUrl } from '@/script/actions'
import type { CustomModule, FlowMessageRecord } from '@/script/rows/home'
import { resolvePageAddress } from '@/shell/registry'
import { accounts } from '../hospital/accounts'
import { defaultHospitalId } from '../hospital/institutions'
import { findAction } from '../hospital/service'
import { openHospital } from '../hospital/testing'
import { modules } from '../hospital/world/data/modules'
import { mapPagesToFiles } from '../scripts/areas.mjs'

const pages = [...mapPagesToFiles().keys()]
const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map(file => file.replaceAll('\\', '/'))
  .filter(file => /(?<!\.test|testing|actionTable)\.(ts|vue)$/.test(file))
  .map(file => ({ file, code: readFileSync(`src/${file}`, 'utf8').replace(/^\s*(\/\/|\/?\*).*/gm, '') }))

const found = (code: string, pattern: RegExp) => [...code.matchAll(pattern)].map(match => match[1])

/** The text directly inside each pair of braces, and the text before the pair. */
function objectsIn(code: string) {
  const objects: { before: string; own: string }[] = []
  const open: typeof objects = []
  for (const [, text, brace] of code.matchAll(/([^{}]*)([{}])/g)) {
    if (open.length) open.at(-1)!.own += text
    if (brace === '{') open.push({ before: text, own: '' })
    else objects.push(...open.splice(-1))
  }
  return objects
}

/** The addresses in a file. A frame's name is its address, unless it has another one or shows an outside page. */
function addressesIn(code: string): string[] {
  const frames = objectsIn(code)
    .filter(({ own }) => !/\b(url|page|address)\b/.test(own))
    .flatMap(({ before, own }) => [
      ...found(own, /\bframe: '([\w/.]+)'/g),
      ...(/\bframe(: | = |=")[^,;\n]*$/.test(before) ? found(own, /\bname: '([\w/.]+)'/g) : [])
    ])
  // The address of a hosted page is relative to the window that shows it.
  const hosted = [...code.matchAll(/page: '(html\/[\w/]+)',\s+pageParam: \{\s+frameName: '([\w/.]+)'/g)].map(
    ([, window, frame]) => resolvePageAddress(frame, window)
  )
  // A file may have a function that puts the folder before a name.
  const [folder] = found(code, /`(html\/[\w/]*)\$\{/g)
  const completed = folder ? found(code, /\bopen\w*\(\s*'([\w/]+)'/g).map(name => folder + name) : []
  return [
    ...found(code, /(?<!folder(?::| =) )['"](html\/[\w/]*\w)(?:\.html)?['"]/g),
    ...found(code, /\b(?:page|url): '([\w.][\w/.]*)'/g),
    ...hosted,
    ...found(code, /<(?!DashboardWindow)\w+\s(?:[^<>]*\s)?frame="([\w/.]+)"/g),
    ...frames,
    ...completed
  ]
}

/** A block of the kit is used from several folders. One where the page exists is enough. */
function exists(address: string, file: string) {
  const from = file.startsWith('html/') ? [`html/${file.replace(/\b[a-z]\w*\//g, '')}`] : pages
  return from.some(page => pages.includes(resolvePageAddress(address, page)))
}
const deadEndsIn = ({ file, code }: { file: string; code: string }) =>
  [...new Set(addressesIn(code))].filter(address => !exists(address, file))

test.each([
  [`openWindow({ page: 'html/Patient/Gone_win' })`, 'html/Patient/Gone_win'],
  [`page.openFrame({ page: '../Login/JianYanList' })`, '../Login/JianYanList'],
  [`{ title: '检验', frame: 'Gone_frm', pageParam: { url } }`, 'Gone_frm'],
  [`{ frame: 'JianYanList', url: 'Gone_frm' }`, 'Gone_frm'],
  [`<TopTitleLayout :frame="{ name: 'Gone_frm' }" />`, 'Gone_frm'],
  [`{ page: 'html/GongYong/Base_win', pageParam: { frameName: 'Gone' } }`, 'html/GongYong/Gone'],
  [`<ListWindow frame="Gone_frm" />`, 'Gone_frm'],
  ["const open = name => openWindow({ page: `html/More/${name}` }); open('Gone')", 'html/More/Gone']
])('a dead end is found in %s', (code, address) => {
  expect(deadEndsIn({ file: 'html/Patient/labs/windows.ts', code })).toEqual([address])
})

test('every address in the code has a page', () => {
  expect(sources.flatMap(source => deadEndsIn(source).map(one => `${source.file}: ${one}`))).toEqual([])
})

test('every module of the local hospital has a page', async () => {
  const director = await (await openHospital()).signIn('13844444444')
  const custom: CustomModule[] = await director.ask('API_BingRenYW.svc/GetMoKuaiQXList')
  const addresses = [
    ...Object.values(modules).flatMap(rows => rows.map(row => row[2].replace('{hospital}', 'https://host/'))),
    ...custom.map(({ MoKuaiDZ }) => MoKuaiDZ)
  ]
  expect(addresses.map(getMoKuaiUrl).filter(page => !pages.includes(page))).toEqual([])
})

test('no two modules share a code', () => {
  const codes = Object.values(modules).flatMap(rows => rows.map(([code]) => code))
  expect(codes.filter((code, at) => codes.indexOf(code) !== at)).toEqual([])
})

test('every button of its home cards has a page', async () => {
  const hospital = await openHospital()
  const addresses = new Set<string>()
  for (const { phone } of accounts.filter(
    ({ hospitalId, password }) => hospitalId === defaultHospitalId && !password
  )) {
    const user = await hospital.signIn(phone)
    for (const DangQianYe of [1, 2, 3]) {
      const cards: FlowMessageRecord[] = await user.ask('API_GongYongYW.svc/GetXiaoXiList', { DangQianYe })
      for (const { AnNiuLJ, AnNiuCS } of cards.flatMap(({ AnNiuList }) => AnNiuList ?? [])) {
        const { frameName } = JSON.parse(AnNiuCS || '{}')
        if (AnNiuLJ) addresses.add(getMoKuaiUrl(AnNiuLJ!))
        if (frameName) addresses.add(resolvePageAddress(frameName, getMoKuaiUrl(AnNiuLJ!)))
      }
    }
  }
  expect(addresses.size).toBeGreaterThan(5)
  expect([...addresses].filter(page => !pages.includes(page))).toEqual([])
})

test('the local hospital answers every action that the code names', () => {
  const addresses: Record<string, string | undefined> = getActionUrl()
  const words = sources.flatMap(({ code }) => found(code, /(?:'|\s[\w-]+="|getActionUrl\(\)\.)(\w+)/g))
  const paths = [...new Set(words)].flatMap(word =>
    found(addresses[word] ?? '', /\/service2?\/([\w.]+\/\w+)$/g)
  )
  expect(paths.length).toBeGreaterThan(300)
  expect(paths.filter(path => !findAction(...path.split('/')))).toEqual([])
})
