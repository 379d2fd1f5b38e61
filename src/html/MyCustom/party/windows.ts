import type { WindowRow } from '@/kit/windows/pageWindow'
import { session } from '@/script/session'
import { partyAddress, type PartySite } from './parts/partyAddress'

const siteWindow =
  (site: PartySite): WindowRow =>
  () => ({
    title: '党建园地',
    right: { text: '<<上一页', click: page => page.historyBack('DangJianYD') },
    frame: 'DangJianYD',
    url: partyAddress(site, String(session('ZhiGongID')), new Date()),
    isOutside: true
  })

export default {
  'html/MyCustom/DangJianYDContainer': siteWindow('general'),
  'html/MyCustom/DangJianYDContainer_WDKP': siteWindow('own'),
  'html/MyCustom/DangJianYDDetailContainer': ({ Title }) => ({
    title: Title,
    frame: 'DangJianYDDetail',
    url: 'html/YuanNeiZiXun/YuanNeiDetail_frm'
  })
} satisfies Record<string, WindowRow>
