import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/My/MyInfo_win': { title: '个人信息', frame: 'MyInfo_frm' },
  'html/My/EditDoctorInfo_win': { title: '个人信息编辑', frame: 'EditDoctorInfo_frm' },
  'html/My/QrCode_win': { title: '二维码名片', frame: 'QrCode_frm' }
} satisfies Record<string, WindowDescription>
