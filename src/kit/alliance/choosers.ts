import { asText } from '@/script/loose'
import type { ChosenPlace } from '@/script/rows/admission'
import { usePage } from '@/shell/page'
import { closeWindow, openWindow } from '@/shell/windows'
import type { WindowRow } from '../windows/pageWindow'

const choosers = {
  ward: { event: 'chooseBingQu', window: 'ChooseBingquFrameContainer' },
  department: { event: 'chooseKeShi', window: 'ChooseKeShiFrameContainer' }
} as const

/** Returns a function that opens the wards or departments of the target hospital. `take` gets the chosen one. */
export function useChooser(
  kind: keyof typeof choosers,
  take: (chosen: Record<keyof ChosenPlace, string>) => void,
  folder = 'html/DrUnion/NewZY'
): (pageParam?: object) => void {
  const { event, window } = choosers[kind]
  usePage().on(event, ({ id, title, bqid, bqmc }) => {
    take({ id: asText(id), title: asText(title), bqid: asText(bqid), bqmc: asText(bqmc) })
    closeWindow(window)
  })
  return pageParam => openWindow({ page: `${folder}/${window}`, pageParam, reload: true })
}

/** The windows to choose a ward or department in, as rows for a `windows.ts`. */
export const wardChooser = {
  title: '病区选择',
  frame: 'ChooseBingquFrame',
  url: 'html/DrUnion/NewZY/ChooseBingquFrame',
  search: { placeholder: '请输入病区名称搜索', event: 'showSeacherBingqu' }
} satisfies WindowRow
export const departmentChooser = {
  title: '科室选择',
  frame: 'ChooseKeShiFrame',
  url: 'html/DrUnion/NewZY/ChooseKeShiFrame',
  search: { placeholder: '请输入科室名称搜索', event: 'showSeacherKeShi' }
} satisfies WindowRow
