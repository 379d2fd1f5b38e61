import { usePatientLabel } from '@/kit/record/patientLabel'
import type { WindowDescription } from '@/kit/windows/defineWindow'
import { openWindow } from '@/shell/windows'

export default {
  'html/Patient/ZhuanZhenSQD_win': () => ({
    title: '转诊申请单',
    subtitle: usePatientLabel(),
    frame: 'ZhuanZhenSQD_frm'
  }),
  'html/Patient/ChooseSheQu_win': () => ({
    title: '社区选择',
    subtitle: usePatientLabel(),
    hasCross: true,
    frame: 'ChooseSheQu',
    search: { placeholder: '请输入社区名称', event: 'showSeacherSheQu' }
  }),
  'html/Patient/ZhuanZZiXun_win': {
    title: '转诊咨询',
    frame: 'ZhuanZZiXun_frm',
    right: {
      text: '新增会话',
      click: () => openWindow({ name: 'XuanZeYY', page: 'html/Patient/XuanZeYY_win' })
    }
  },
  'html/Patient/ZhuanZZXDetail_win': { title: '转诊咨询', frame: 'ZhuanZZXDetail_frm' },
  'html/Patient/ZaiXianBZDetail_win': { title: '在线帮助', frame: 'ZaiXianBZDetail' },
  'html/Patient/ZXBZ_win': { title: '在线帮助', frame: 'ZXBZ_frm' },
  'html/Patient/XuanZeYY_win': { title: '选择社区', frame: 'XuanZeYY' },
  'html/Patient/XuanZeYS_win': { title: '选择医生', frame: 'XuanZeYS_frm' }
} satisfies Record<string, WindowDescription>
