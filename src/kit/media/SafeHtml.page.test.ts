import { h } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { downloads } from '@/shell/downloads'
import { closeWindowAtOnce, windows } from '@/shell/windows'
import { showPage } from '../testing'
import { validTextOf } from './safeHtml'
import SafeHtml from './SafeHtml.vue'

const runScript = vi.fn()
Object.assign(window, { ran: runScript })
afterEach(() => runScript.mockClear())

const tapped = vi.fn()
const show = (markup: string) =>
  showPage({
    render: () => [h('button', { class: 'row', onClick: tapped }, '返回列表'), h(SafeHtml, { markup })]
  })
const box = () => document.querySelector('.safe-html')!

test('markup from outside shows its text, runs nothing and covers nothing', async () => {
  const cover = 'position: fixed; inset: 0; z-index: 99999; background: red'
  show(`<p onclick="ran()">血压 <b>150/95</b></p>
    <script>ran()</script><img src="x" onerror="ran()"><svg onload="ran()"></svg>
    <a href="javascript:ran()">参考</a>
    <iframe srcdoc="<script>parent.ran()</script>"></iframe>
    <style>.row { display: none }</style>
    <div class="veil">遮盖一</div><div style="${cover}">遮盖二</div><div style="margin: -900px; height: 3000px">遮盖三</div>`)
  await screen.getByText('血压').click()
  await screen.getByText('参考').click()
  await screen.getByRole('button', { name: '返回列表' }).click()
  expect(tapped).toHaveBeenCalledOnce()
  expect(box().textContent).toMatch(/遮盖一\s*遮盖二/)
  expect(runScript).not.toHaveBeenCalled()
})

test('tables, colours, pictures and links keep their form; pictures fit the page', async () => {
  const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="900" height="90"/>')}`
  show(`<table border="1"><tr><td colspan="2" style="color: rgb(255, 0, 0)">82 g/L</td></tr></table>
    <img src="${picture}" width="900"><a href="https://example.org/a?b=1">指南</a>`)
  await expect.element(screen.getByText('82 g/L')).toBeVisible()
  expect(box().querySelector('table')!.border).toBe('1')
  expect(getComputedStyle(box().querySelector('td[colspan]')!).color).toBe('rgb(255, 0, 0)')
  expect(box().querySelector('a')!.href).toBe('https://example.org/a?b=1')
  await expect.poll(() => box().querySelector('img')!.width).toBe(375 - 2 * 16)
})

test.each([
  ['https://example.org/须知.docx', 'browser'],
  ['http://example.org/news?id=5', 'browser'],
  ['/icon-192.png', 'Downloads_win'],
  ['/hospital/main/outside/party', 'Url_win'],
  ['/hospital/main/outside/party.do?id=5', 'Url_win'],
  ['tel:0571-88881234', 'tel:'],
  ['mailto:library@example.org', 'mailto:'],
  ['?id=5', 'nowhere'],
  ['#_Toc12', 'nowhere'],
  ['javascript:ran()', 'nowhere']
])('a link to %s leads to: %s', async (address, destination) => {
  show(`<a href="${address}">须知</a>`)
  let leftTo = ''
  const stopLink = (event: Event) => {
    const { target, protocol } = event.target as HTMLAnchorElement
    if (!event.defaultPrevented) leftTo = target === '_blank' ? 'browser' : protocol
    event.preventDefault()
  }
  addEventListener('click', stopLink, { once: true })
  await screen.getByText('须知').click()
  expect(leftTo || (windows[1]?.name ?? 'nowhere')).toBe(destination)
})

test('a file behind a link is fetched with every tap: a new duty roster has the address of the old one', async () => {
  const fetchSpy = vi.spyOn(window, 'fetch')
  show('<a href="/icon-192.png?roster">值班表</a>')
  for (const times of [1, 2]) {
    await screen.getByText('值班表').click()
    await expect.poll(() => downloads.list()[0]?.state).toBe(1)
    expect(fetchSpy.mock.calls.filter(([address]) => String(address).endsWith('?roster'))).toHaveLength(times)
    closeWindowAtOnce('Downloads_win')
  }
})

test('a "<" before a letter hides no text', async () => {
  show('<p title="甲">PLT<LLN 者、孕妇禁用</p><font face=宋体>ALT<ULN</font><br>Hb<LLN')
  await expect.poll(() => box()?.textContent).toBe('PLT<LLN 者、孕妇禁用ALT<ULNHb<LLN')
})

test('what is chosen or typed in the fields of a form stays as text', async () => {
  show(`拟行<select><option>左侧</option><option selected>右侧</option></select>疝修补，体重<input value="62.5">kg，
    <input type="checkbox" checked>青霉素<input type="checkbox">头孢<input type="hidden" value="7"><button>保存</button><i style="display: none">已删</i>
    <textarea>禁食\n禁水</textarea>`)
  await expect
    .poll(() => box()?.textContent.replace(/\s+/g, ''))
    .toBe('拟行右侧疝修补，体重62.5kg，☑青霉素☐头孢保存禁食禁水')
  expect((box() as HTMLElement).innerText).toMatch(/禁食\n禁水/)
})

test.each([
  '<span style="display: inline-block; width: 60px">9</span><span style="display: inline-block">10</span>',
  '<span style="float: left">9</span><span style="float: left">10</span>',
  '<span style="position: absolute">9</span><span style="position: absolute; left: 90px">10</span>',
  '<div style="display: flex; gap: 20px"><span>9</span><span>10</span></div>',
  '<style>i { display: inline-block; width: 60px }</style><i>9</i><i>10</i>',
  '<input value="9"><input value="10">',
  '<b style="display: inline-block">9</b> 1<b style="display: inline-block">0</b>'
])('%s shows two numbers', async markup => {
  show(markup)
  await expect.poll(() => (box() as HTMLElement)?.innerText.trim()).toMatch(/^9\s+10$/)
})

test('the valid text leaves out what is struck out, and keeps numbers apart', async () => {
  const note = `停<s>华法林3mg</s>，改<span style="text-decoration: line-through">利伐沙班10mg</span>达比加群110mg，
    血压<span>120</span><span style="margin-left: 30px">80</span>，<b>1</b>2次`
  expect((await validTextOf(note)).replace(/\s+/g, ' ')).toBe('停 ，改 达比加群110mg， 血压120 80，12次')
})

test('what a style sheet of the markup strikes out or hides stays so', async () => {
  const sheet = '<style>.old { text-decoration: line-through } .none { display: none }</style>'
  const note = '<p>停<span class="old">地高辛</span><span class="none">模板</span>，续<b>呋塞米</b></p>'
  show(sheet + note)
  await expect.poll(() => box()?.textContent.replace(/\s+/g, '')).toBe('停地高辛，续呋塞米')
  expect(getComputedStyle(screen.getByText('地高辛').element()).textDecorationLine).toBe('line-through')
  expect((await validTextOf(sheet + note)).replace(/\s+/g, '')).toBe('停，续呋塞米')
})
