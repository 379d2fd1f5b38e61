import type { WindowRow } from '@/kit/windows/pageWindow'
import type { EventName, EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'

interface FormEvents {
  save: EventWith<undefined>
  saved: EventName
}

/** "保存" sends `save` to the form. The window closes when the form answers `saved`. */
const formWindow = (title: string, frame: string, events: FormEvents) => () => {
  const page = usePage()
  page.onOwn(events.saved, () => page.closeWindow())
  return { title, frame, right: { text: '保存', click: () => page.send(events.save) } }
}

export default {
  'html/MyCustom/HuiYiAddContainer': formWindow('新建会议', 'HuiYiAdd', {
    save: 'addHuiYi',
    saved: 'addHuiYiCG'
  }),
  'html/MyCustom/HuiYiEditContainer': formWindow('编辑会议', 'HuiYiEdit', {
    save: 'editHuiYi',
    saved: 'editHuiYiCG'
  }),
  'html/MyCustom/HuiYiMessContainer': { title: '会议详情', frame: 'HuiYiMess' },
  'html/MyCustom/HuiYiShiSelectContainer': { title: '选择会议室', frame: 'HuiYiShiSelect' }
} satisfies Record<string, WindowRow>
