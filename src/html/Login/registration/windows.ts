import type { WindowDescription } from '@/kit/windows/defineWindow'
import type { ServiceValue } from '@/script/serviceValue'

const readCount = ({ count }: { count: ServiceValue }) => count

export default {
  'html/Login/Register_win': { title: '注册', frame: 'Register_frm' },
  'html/Login/ChooseJiGou_win': {
    title: '机构选择',
    frame: 'ChooseJiGou_frm',
    search: { placeholder: '请输入机构名称搜索', event: 'SeacherJiGou' }
  },
  'html/Login/RegisterCheck_win': {
    tabs: [
      {
        title: '待审核',
        frame: 'RegisterUnCheckList_frm',
        countEvent: 'UpdateUnRegisterCkeckNum',
        count: readCount
      },
      {
        title: '已审核',
        frame: 'RegisterCheckList_frm',
        countEvent: 'UpdateRegisterCkeckNum',
        count: readCount
      }
    ],
    preload: 2,
    search: {
      placeholder: '请输入姓名、工号、手机号搜索',
      event: 'SearchRegisterCheck',
      field: 'keywords',
      onlyOnSubmit: true
    }
  }
} satisfies Record<string, WindowDescription>
