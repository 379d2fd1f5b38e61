import type { Patient } from '@/kit/patientContext'
import { useService } from '@/script/api'
import { createStepRunner } from '@/script/oneAtATime'
import type { ReferralCaseRow } from '@/script/rows/referral'
import { equals } from '@/script/serviceValue'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import {
  formModeOf,
  toAdmissionApplication,
  toReviewConfirmation,
  type ReferralForm,
  type ReferralParams
} from './referral'

/**
 * The review of a referral, which confirms it and then applies for the patient's admission. It never begins where a
 * referral is submitted or has been reviewed.
 */
export function useReferralReview(form: ReferralForm, params: ReferralParams, patient: Patient) {
  const page = usePage()
  const { postSave, postList } = useService()
  const isOpenForReview = formModeOf(params) === 'review'
  const runStep = createStepRunner()
  /** The answer to the confirmation was lost. If the confirmation was saved, a second one would be refused. */
  let isConfirmationUnclear = false
  if (isOpenForReview) page.onSameWindow('unclearSave', () => (isConfirmationUnclear = true))

  /** The window's parameters with the present state of review; undefined after a failure. */
  async function loadCurrentParams(): Promise<ReferralParams | undefined> {
    const cases = await postList<ReferralCaseRow>('GetXiaZhuanBLLB', {}, { progress: 'modal' })
    const currentCase = cases?.find(({ ID }) => equals(ID, form.RuYuanSQID))
    return cases && { ...params, ShiFouSH: String(currentCase?.ShiFouSH) }
  }

  async function confirmReferral() {
    if (isConfirmationUnclear) {
      const currentParams = await loadCurrentParams()
      if (!currentParams) return
      if (formModeOf(currentParams) === 'reviewed') return true
    }
    const confirmation = toReviewConfirmation(form, params, session('YongHuXM'))
    return postSave('SaveRuYuanSH', confirmation)
  }

  /** Whether the user's confirmation was saved, or may have been. */
  const hasBegun = () => isConfirmationUnclear || runStep.hasSuccessfulStep()

  return {
    hasBegun,

    /** The window's parameters if a colleague has reviewed the referral meanwhile. */
    async loadReviewedParams() {
      // Users who have confirmed the referral themselves stay here to send the application.
      const currentParams = isOpenForReview && !hasBegun() ? await loadCurrentParams() : undefined
      return currentParams && formModeOf(currentParams) === 'reviewed' ? currentParams : undefined
    },

    /**
     * Returns whether all is saved. Only the user whose confirmation was saved applies for the admission, so that only
     * one application is sent.
     */
    async save(): Promise<boolean> {
      const application = toAdmissionApplication(form, params, patient.病人ID, session('CS_HospitalID'))
      if (!(await runStep<unknown>('confirmation', confirmReferral))) return false
      return !!(await runStep('application', () => postSave('SaveRuYuanSQ', application)))
    }
  }
}
