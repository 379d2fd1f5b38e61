import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { toModuleTile } from './modules'

beforeEach(() => storage.keys().forEach(storage.remove))

const tileOf = (MoKuaiDZ: string) =>
  toModuleTile({ MoKuaiDZ, MoKuaiMC: '模块', MoKuaiBM: 'N99', TuPianYS: '', QiYongBZ: '1', FenLei: '知识库' })

test.each([
  ['HTTPS://oa.example/Sign?to=A%20B', '0020', '', 'html/GongYong/Url_win'],
  ['Http://oa.example/a.html', '0020', '', 'html/GongYong/Url_win'],
  ['html/Patient/MenZhenBR_win.html', '0020', '', 'html/Patient/MenZhenBR_win'],
  ['YxTools/ToolsMain.html', '0020', '', 'html/YxTools/ToolsMain'],
  ['DangJianYDContainer', '0020', '', 'html/MyCustom/DangJianYDContainer'],
  ['DangJianYDContainer', '0009', '', 'html/MyCustom/DangJianYDContainer_WDKP'],
  ['ChuangWeiShiYongContainer', '0009', '', 'html/MyCustom/ChuangWeiShiYongContainer_WDKP'],
  ['WorkFlowListContainer', '0009', '', 'html/MyCustom/WorkFlowListContainer'],
  ['WorkFlowListContainer', '0020', '1', 'html/MyCustom/WorkFlowDFLList_win'],
  ['html/MyCustom/WorkFlowListContainer.html', '0020', '1', 'html/MyCustom/WorkFlowListContainer']
])('%s at %s, approvals by category "%s": %s', (address, hospital, OA大类, page) => {
  storage.set('CS_HospitalID', hospital)
  storage.set('YiYuanDZCS', JSON.stringify({ OA大类 }))
  const { view_url, view_name, view_pageParam } = tileOf(address)
  expect(view_url).toBe(page)
  expect(view_name).toBe(page.split('/').at(-1))
  expect(view_pageParam).toEqual({ title: '模块', url: address, code: 'N99' })
})
