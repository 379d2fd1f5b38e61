import type { WindowDescription } from '@/kit/windows/defineWindow'
import { session } from '@/script/session'
import { buildPartyAddress, type PartySite } from './parts/partyAddress'

const defineSiteWindow =
  (site: PartySite): WindowDescription =>
  () => ({
    title: '党建园地',
    right: { text: '<<上一页', click: page => page.historyBack('DangJianYD') },
    frame: 'DangJianYD',
    url: buildPartyAddress(site, String(session('ZhiGongID')), new Date()),
    isOutside: true
  })

export default {
  'html/MyCustom/DangJianYDContainer': defineSiteWindow('general'),
  'html/MyCustom/DangJianYDContainer_WDKP': defineSiteWindow('own'),
  'html/MyCustom/DangJianYDDetailContainer': ({ Title }) => ({
    title: Title,
    frame: 'DangJianYDDetail',
    url: 'html/YuanNeiZiXun/YuanNeiDetail_frm'
  })
} satisfies Record<string, WindowDescription>
