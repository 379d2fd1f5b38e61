import { whenIdle } from '@/shell/whenIdle'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { isParameterOn } from '../parameters'
import { isSignedIn } from '../session'
import { settings } from '../settings'

/** Stores the settings that pages read as `CS_...`. Runs at every start and sign-out. */
export function setCSValue(): void {
  if (system.debug) copyTestSettings()
  storage.set('CS_ServicerURL', settings.serviceAddress)
  storage.set('CS_LoginType', 1)
  if (!isSignedIn()) storage.set('CS_HospitalID', '')
  prepareOnlineClinic()
}

/**
 * If the hospital has an online clinic, stores this and whether its visits must be signed. Runs after a sign-in too, to
 * save a restart.
 */
export function prepareOnlineClinic(): void {
  if (!isParameterOn('云门诊')) return
  storage.set('CS_YDZJ_SHOW', 'true')
  storage.set('CS_YDZJ_QIANMING', String(isParameterOn('诊间签名')))
  // Loading the database engine blocks all else, so it waits for an idle app. If it fails, the first visit retries.
  whenIdle(
    () =>
      void import('../db/dbTools_ydzj').then(
        ({ ydzj_deleteOldDrafts }) => ydzj_deleteOldDrafts(),
        () => {}
      ),
    15_000
  )
}

function copyTestSettings() {
  storage.set('CS_DevelopMode', 'true')
  const text = files.readPackageText('wgt/common.txt')
  if (!text) return
  const { CS_ServicerTestURL, CS_ServicerTestURL_NAME } = JSON.parse(text)
  storage.set('CS_ServicerTestURL', CS_ServicerTestURL)
  storage.set('CS_ServicerTestURL_NAME', CS_ServicerTestURL_NAME)
}
