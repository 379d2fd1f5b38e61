import type { FooterTabItem } from '@/kit/tabs/ModelFramegroupmenu.vue'

export interface RootTab extends FooterTabItem {
  name: string
  page: string
  pageParam?: Record<string, unknown>
}

const homeTab = {
  title: '首页',
  icon: 'icon-home',
  icon_on: 'icon-home1',
  name: 'Main_win2',
  page: 'html/Main_win2'
}
const patientsTab = {
  title: '患者',
  icon: 'icon-patient1',
  icon_on: 'icon-patient',
  name: 'PatientList_win',
  page: 'html/Patient/PatientList_win',
  pageParam: { title: '住院病人', changePatient: 1 }
}
const contactsTab = {
  title: '联系人',
  icon: 'icon-circle1',
  icon_on: 'icon-circle',
  name: 'ContactsList_win',
  page: 'html/Contacts/ContactsList_win'
}
const profileTab = {
  title: '我的',
  icon: 'icon-personal1',
  icon_on: 'icon-personal',
  name: 'MyMain_win',
  page: 'html/My/MyMain_win'
}

/** The tabs that an account may see. */
export function rootTabsOf(account: {
  hospitalId: string
  isCommunity: boolean
  hidesPatients: boolean
}): RootTab[] {
  const { hospitalId, isCommunity, hidesPatients } = account
  const tabs: RootTab[] = isCommunity
    ? [homeTab, profileTab]
    : hidesPatients
      ? [homeTab, contactsTab, profileTab]
      : [homeTab, patientsTab, contactsTab, profileTab]
  // This hospital leaves out the first and third tab, whichever they are.
  return hospitalId === '7003' ? tabs.filter((_, index) => index !== 0 && index !== 2) : tabs
}
