import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Contacts/ContactsList_YuanQu_win': ({ YiYuanMC }) => ({ title: YiYuanMC, frame: 'ContactsList_frm' }),
  'html/Contacts/ContactsDetail_win': { title: '', frame: 'ContactsDetail_frm' }
} satisfies Record<string, WindowDescription>
