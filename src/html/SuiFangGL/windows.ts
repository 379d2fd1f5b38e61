import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/SuiFangGL/ChooseBingRenContainer': {
    title: '选择随访对象',
    frame: 'ChooseBingRen',
    search: { placeholder: '请输入病人姓名搜索', event: 'showSeacherBingRen' }
  },
  'html/SuiFangGL/XinZengSFJH_win': { title: '新增随访计划', frame: 'XinZengSFJH' },
  'html/SuiFangGL/TianXieSFJL_win': { title: '填些随访记录', frame: 'TianXieSFJL' }
} satisfies Record<string, WindowDescription>
