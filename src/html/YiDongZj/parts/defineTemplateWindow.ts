import type { WindowDescription } from '@/kit/windows/defineWindow'

/** A window with two tabs of one page: the doctor's own templates and the department's. */
export const defineTemplateWindow = (
  title: string,
  url: string,
  [doctorFrame, departmentFrame]: [string, string]
): WindowDescription => ({
  title,
  groupName: 'ydzj_mb_group0',
  tabs: [
    { title: '本人', frame: doctorFrame, url, pageParam: { type: 'benren' } },
    { title: '本科室', frame: departmentFrame, url, pageParam: { type: 'keshi' } }
  ]
})
