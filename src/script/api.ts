import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { getActionUrl, type ActionKey } from './actions'
import { isEmpty } from './emptyView'
import { decryptedFields } from './encryptedFields'
import { sendLog } from './log'
import {
  send,
  sendForCertificate,
  type Caller,
  type EmptyView,
  type Handlers,
  type Progress
} from './request'
import { sendCard, sendFiles, sendForm, type FileMap, type FormOptions, type UploadHandlers } from './upload'

export interface PostOptions {
  /** true: the waiting sign shows while the request runs. 'false': it is left alone. Absent: it ends with it. */
  isProgress?: true | 'false'
  /** Hospital 7003 gets the values of the parameters encrypted. */
  isJM?: boolean
  /** Fields that hospital 7003 answers encrypted, in every row or in the one record. */
  encrypted?: string[]
}

export interface CodedAnswer<T> {
  content: T
  /** Some actions give codes above 0 a meaning of their own. */
  ResultCode: number
}

export type Service = ReturnType<typeof serviceFor>

/**
 * Requests of the calling page: they use its waiting sign and end in silence once it is closed. What comes
 * after `await post(...)` runs only while the page is open; undefined means a failure that the user knows of.
 */
export const useService = (view?: EmptyView) => serviceFor(usePage(), view)

/** Requests of the app itself, outside any page. */
export const appService = serviceFor({ closed: false, showProgress() {}, hideProgress() {} })

function serviceFor(caller: Caller, view?: EmptyView) {
  /** `finished` follows every outcome, also the silent ones. */
  function ajaxPost<T = any>(
    url: string,
    paramObj?: unknown,
    _fileObj?: unknown,
    success?: Handlers<T>['success'],
    error?: Handlers['error'],
    isProgress?: Progress,
    finished?: () => void
  ): void {
    send(caller, url, paramObj, { success, error, isProgress, finished, view })
  }

  const ajaxPostNonSync: typeof ajaxPost = (url, paramObj, _, success, error, isProgress, finished) => {
    sendForCertificate(caller, url, paramObj, { success, error, isProgress, finished, view })
  }

  async function postForCode<T = any>(action: ActionKey, params?: unknown, options: PostOptions = {}) {
    const { isProgress, isJM, encrypted } = options
    const paramObj = isJM ? { ...(params as object), isJM } : params
    const answer = await new Promise<CodedAnswer<T> | undefined>(resolve => {
      let answer: CodedAnswer<T> | undefined
      const success = (content: T, ResultCode: number) => (answer = { content, ResultCode })
      const finished = () => resolve(answer)
      ajaxPost<T>(getActionUrl()[action], paramObj, undefined, success, undefined, isProgress, finished)
    })
    if (answer && encrypted) answer.content = await decryptedFields(answer.content, encrypted)
    return answer
  }

  /** Asks an action for its content. */
  async function post<T = any>(action: ActionKey, params?: unknown, options?: PostOptions) {
    return (await postForCode<T>(action, params, options))?.content
  }

  /** Asks an action for rows; an answer that is no list counts as a failure. */
  async function postList<T = any>(action: ActionKey, params?: unknown, options?: PostOptions) {
    const content = await post<T[]>(action, params, options)
    if (Array.isArray(content)) return content
    return content !== undefined && isEmpty(content) ? [] : undefined
  }

  function ajaxPostFile<T = any>(
    url: string,
    paramObj: unknown,
    fileObj: FileMap,
    success?: UploadHandlers<T>['success'],
    error?: UploadHandlers['error']
  ): void {
    sendFiles(caller, url, paramObj, fileObj, { success, error })
  }

  /** Uploads files under the waiting sign; `extras` end the address. */
  function upload<T = any>(action: ActionKey, files: FileMap, extras?: (string | number)[]) {
    caller.showProgress()
    return new Promise<T | undefined>(resolve => {
      ajaxPostFile<T>(getActionUrl()[action], extras, files, resolve, answer => {
        if (typeof answer === 'object') alert({ title: '错误提示', text: answer.ResultMsg })
        resolve(undefined)
      })
    })
  }

  return {
    post,
    postForCode,
    postList,
    upload,
    ajaxPost,
    ajaxPostNonSync,
    ajaxPostFile,
    ajaxPostFileSFZ(
      url: string,
      fileObj: FileMap,
      success?: (answer: any) => void,
      error?: UploadHandlers['error']
    ): void {
      sendCard(caller, url, fileObj, { success, error })
    },
    ajaxEx(obj: FormOptions, fun?: Parameters<typeof sendForm>[2], showProgress?: boolean): void {
      sendForm(caller, obj, fun, showProgress)
    },
    moduleClickedLog(
      moduleName: string | undefined,
      bingRenID?: string,
      bingRenMC?: string,
      keShiDM?: string,
      keShiMC?: string
    ): void {
      sendLog(caller, moduleName, bingRenID, bingRenMC, keShiDM, keShiMC)
    }
  }
}
