import type { WindowRow } from '@/kit/windows/pageWindow'

/** The doctor's own templates beside the department's: two frames of one page. */
export const templateWindow = (
  title: string,
  url: string,
  [own, ofDepartment]: [string, string]
): WindowRow => ({
  title,
  group: 'ydzj_mb_group0',
  tabs: [
    { title: '本人', frame: own, url, pageParam: { type: 'benren' } },
    { title: '本科室', frame: ofDepartment, url, pageParam: { type: 'keshi' } }
  ]
})
