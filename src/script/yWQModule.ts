import { createSigningKit } from '@/shell/signing/visitSigning'
import { session } from './session'
import { settings } from './settings'

/** Signs clinic visits with the certificate of whoever is signed in. */
export const yWQModule = createSigningKit(() => ({
  serviceAddress: settings.eSignatureAddress,
  holderId: `${session('CS_HospitalID')}_${session('ZhiGongID')}`
}))
