import { usePage } from '@/shell/page'
import { M_downLoad } from './documents'
import { sendLog } from './log'
import type { Loose } from './loose'
import { postFor } from './post'
import {
  progressOf,
  sendRequest,
  sendForCertificate,
  type AjaxPostProgress,
  type Caller,
  type Handlers
} from './request'
import { sendCard, sendFiles, sendForm, type FileMap, type FormOptions, type UploadHandlers } from './upload'

export type { PostOptions } from './post'
export type Service = ReturnType<typeof serviceFor>

/** Requests of the calling page, with its loading indicator. Once the page is closed, only saves show an outcome. */
export const useService = () => serviceFor(usePage())

/** Requests of the app itself, outside any page. */
export const appService = serviceFor({ closed: false, showProgress() {}, hideProgress() {} })

function serviceFor(caller: Caller) {
  return {
    ...postFor(caller),

    ajaxPost<T = any>(
      url: string,
      paramObj?: unknown,
      _fileObj?: unknown,
      success?: Handlers<T>['success'],
      error?: Handlers['error'],
      isProgress?: AjaxPostProgress,
      finished?: () => void
    ): void {
      void sendRequest(caller, url, paramObj, { success, error, progress: progressOf(isProgress), finished })
    },

    /** For the actions of signing certificates. Public API that no page here uses. */
    ajaxPostNonSync<T = any>(
      url: string,
      paramObj?: unknown,
      _fileObj?: unknown,
      success?: Handlers<T>['success'],
      error?: Handlers['error'],
      isProgress?: AjaxPostProgress
    ): void {
      void sendForCertificate(caller, url, paramObj, { success, error, progress: progressOf(isProgress) })
    },

    /** Uploads files to an action. A list in `paramObj` is added to the address. */
    ajaxPostFile<T = any>(
      url: string,
      paramObj: unknown,
      fileObj: FileMap,
      success?: UploadHandlers<T>['success'],
      error?: UploadHandlers['error']
    ): void {
      void sendFiles(caller, url, paramObj, fileObj, { success, error })
    },

    /** Sends the picture of an identity card to be recognised. */
    ajaxPostFileSFZ<T = any>(
      url: string,
      fileObj: FileMap,
      success?: (answer: T) => void,
      error?: UploadHandlers['error']
    ): void {
      void sendCard(caller, url, fileObj, { success, error })
    },

    /** Public API that no page here uses. */
    ajaxEx(obj: FormOptions, fun?: Parameters<typeof sendForm>[2], showProgress?: boolean): void {
      void sendForm(caller, obj, fun, showProgress)
    },

    /** Logs the use of a page, and maybe the patient and department it was about. */
    moduleClickedLog(moduleName: string | undefined, ...about: Loose[]): void {
      sendLog(caller, moduleName, ...about)
    },

    M_downLoad: (...order: Parameters<typeof M_downLoad> extends [any, ...infer Rest] ? Rest : never): void =>
      void M_downLoad(caller, ...order)
  }
}
