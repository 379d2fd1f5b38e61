import { asText } from '@/script/serviceValue'
import type { ChosenWardOrDepartment } from '@/script/rows/admission'
import { usePage } from '@/shell/page'
import { closeWindow, openWindow } from '@/shell/windows'
import type { WindowDescription } from '../windows/defineWindow'

const placeChoosers = {
  ward: { event: 'chooseBingQu', window: 'ChooseBingquFrameContainer' },
  department: { event: 'chooseKeShi', window: 'ChooseKeShiFrameContainer' }
} as const

/** Returns a function that opens the wards or departments of the target hospital. `onChoose` gets the chosen one. */
export function usePlaceChooser(
  placeKind: keyof typeof placeChoosers,
  onChoose: (place: Record<keyof ChosenWardOrDepartment, string>) => void,
  folder = 'html/DrUnion/NewZY'
): (pageParam?: object) => void {
  const { event: choiceEventName, window: windowName } = placeChoosers[placeKind]
  usePage().on(choiceEventName, ({ id, title, bqid, bqmc }) => {
    onChoose({ id: asText(id), title: asText(title), bqid: asText(bqid), bqmc: asText(bqmc) })
    closeWindow(windowName)
  })
  return pageParam => openWindow({ page: `${folder}/${windowName}`, pageParam, reload: true })
}

/** The windows to choose a ward or department in, as rows for a `windows.ts`. */
export const wardChooserWindow = {
  title: '病区选择',
  frame: 'ChooseBingquFrame',
  url: 'html/DrUnion/NewZY/ChooseBingquFrame',
  search: { placeholder: '请输入病区名称搜索', event: 'showSeacherBingqu' }
} satisfies WindowDescription
export const departmentChooserWindow = {
  title: '科室选择',
  frame: 'ChooseKeShiFrame',
  url: 'html/DrUnion/NewZY/ChooseKeShiFrame',
  search: { placeholder: '请输入科室名称搜索', event: 'showSeacherKeShi' }
} satisfies WindowDescription
