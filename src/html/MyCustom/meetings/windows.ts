import type { WindowDescription } from '@/kit/windows/defineWindow'
import type { EventName, EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'

interface FormEvents {
  saveEventName: EventNameWith<undefined>
  doneEventName: EventName
}

/** "保存" sends `saveEventName` to the form. The window closes when the form answers `doneEventName`. */
const defineFormWindow = (title: string, frame: string, events: FormEvents) => () => {
  const page = usePage()
  page.onSameWindow(events.doneEventName, () => page.closeWindow())
  return { title, frame, right: { text: '保存', click: () => page.send(events.saveEventName) } }
}

export default {
  'html/MyCustom/HuiYiAddContainer': defineFormWindow('新建会议', 'HuiYiAdd', {
    saveEventName: 'addHuiYi',
    doneEventName: 'addHuiYiCG'
  }),
  'html/MyCustom/HuiYiEditContainer': defineFormWindow('编辑会议', 'HuiYiEdit', {
    saveEventName: 'editHuiYi',
    doneEventName: 'editHuiYiCG'
  }),
  'html/MyCustom/HuiYiMessContainer': { title: '会议详情', frame: 'HuiYiMess' },
  'html/MyCustom/HuiYiShiSelectContainer': { title: '选择会议室', frame: 'HuiYiShiSelect' }
} satisfies Record<string, WindowDescription>
