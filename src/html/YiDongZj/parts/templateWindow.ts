import type { WindowRow } from '@/kit/windows/pageWindow'

/** A window with two tabs of one page: the doctor's own templates and the department's. */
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
