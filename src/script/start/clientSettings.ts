import { atRest } from '@/shell/atRest'
import { files } from '@/shell/files'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { isOn } from '../parameters'
import { isSignedIn } from '../session'
import { settings } from '../settings'
import { ydzj_createTable } from '../db/dbTools_ydzj'

/** Writes the settings that pages read under `CS_...`; at every start and at every sign-out. */
export function setCSValue(): void {
  if (system.debug) copyTestSettings()
  storage.set('CS_ServicerURL', settings.service)
  storage.set('CS_LoginType', 1)
  if (!isSignedIn()) storage.set('CS_HospitalID', '')
  setClinicSwitches()
}

/** Also after a sign-in: its hospital's clinic opens, and wants its signatures, without a restart. */
export function setClinicSwitches(): void {
  if (!isOn('云门诊')) return
  storage.set('CS_YDZJ_SHOW', 'true')
  storage.set('CS_YDZJ_QIANMING', String(isOn('诊间签名')))
  // Brings the database engine, whose start holds up everything else. Without it, the first visit tries again.
  atRest(() => openDatabase('AppDB').then(ydzj_createTable, () => {}), 15_000)
}

function copyTestSettings() {
  storage.set('CS_DevelopMode', 'true')
  const text = files.packageText('wgt/common.txt')
  if (!text) return
  const { CS_ServicerTestURL, CS_ServicerTestURL_NAME } = JSON.parse(text)
  storage.set('CS_ServicerTestURL', CS_ServicerTestURL)
  storage.set('CS_ServicerTestURL_NAME', CS_ServicerTestURL_NAME)
}
