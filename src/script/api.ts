import { usePage } from '@/shell/page'
import { M_downLoad } from './documents'
import { sendUsageLog } from './log'
import type { ServiceValue } from './serviceValue'
import { postMethodsFor } from './post'
import {
  progressModeOf,
  sendRequest,
  sendCertificateRequest,
  type AjaxPostProgress,
  type CallingPage,
  type RequestHandlers
} from './request'
import {
  recogniseCard,
  sendFiles,
  sendForm,
  type FilePaths,
  type FormOptions,
  type UploadHandlers
} from './upload'

export type { PostOptions } from './post'
export type Service = ReturnType<typeof serviceFor>

/** Requests of the calling page, with its loading indicator. Once the page is closed, only saves show an outcome. */
export const useService = () => serviceFor(usePage())

/** Requests of the app itself, outside any page. */
export const appService = serviceFor({ closed: false, showProgress() {}, hideProgress() {} })

function serviceFor(callingPage: CallingPage) {
  return {
    ...postMethodsFor(callingPage),

    ajaxPost<T = any>(
      url: string,
      params?: unknown,
      _files?: unknown,
      success?: RequestHandlers<T>['success'],
      error?: RequestHandlers['error'],
      progress?: AjaxPostProgress,
      finished?: () => void
    ): void {
      void sendRequest(callingPage, url, params, {
        success,
        error,
        progress: progressModeOf(progress),
        finished
      })
    },

    /** For the actions of signing certificates. Public API that no page here uses. */
    ajaxPostNonSync<T = any>(
      url: string,
      params?: unknown,
      _files?: unknown,
      success?: RequestHandlers<T>['success'],
      error?: RequestHandlers['error'],
      progress?: AjaxPostProgress
    ): void {
      void sendCertificateRequest(callingPage, url, params, {
        success,
        error,
        progress: progressModeOf(progress)
      })
    },

    /** Uploads files to an action. A list in `params` is added to the address. */
    ajaxPostFile<T = any>(
      url: string,
      params: unknown,
      files: FilePaths,
      success?: UploadHandlers<T>['success'],
      error?: UploadHandlers['error']
    ): void {
      void sendFiles(callingPage, url, params, files, { success, error })
    },

    /** Sends the picture of an identity card to be recognised. */
    ajaxPostFileSFZ<T = any>(
      url: string,
      files: FilePaths,
      success?: (answer: T) => void,
      error?: UploadHandlers['error']
    ): void {
      void recogniseCard(callingPage, url, files, { success, error })
    },

    /** Public API that no page here uses. */
    ajaxEx(options: FormOptions, onAnswer?: Parameters<typeof sendForm>[2], showProgress?: boolean): void {
      void sendForm(callingPage, options, onAnswer, showProgress)
    },

    /** Logs the use of a page, and maybe the patient and department it was about. */
    moduleClickedLog(moduleName: string | undefined, ...patientAndDepartment: ServiceValue[]): void {
      sendUsageLog(callingPage, moduleName, ...patientAndDepartment)
    },

    M_downLoad: (...args: Parameters<typeof M_downLoad> extends [any, ...infer Rest] ? Rest : never): void =>
      void M_downLoad(callingPage, ...args)
  }
}
