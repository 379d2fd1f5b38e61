import { alert } from '@/shell/dialogs'
import { getActionUrl, isRead, type ActionKey } from './actions'
import { decryptedFields } from './encryptedFields'
import { isEmpty } from './loose'
import { noteReadable, reasonIn, tellUnreadable } from './outcome'
import { sendRequest, type Caller, type RequestOptions } from './request'
import type { OtherAction, Posted } from './saves'
import { sendFiles, type FileMap, type UploadKind } from './upload'

export interface PostOptions extends RequestOptions {
  /** Hospital 7003 gets the values of the parameters encrypted. */
  isJM?: boolean
  /** Fields that hospital 7003 answers encrypted, in every row or in the one record. */
  encrypted?: string[]
  /** A list of one row may come as that row alone. */
  mayBeBare?: boolean
  /** The answer is a record that holds the list in this field. */
  rowsIn?: string
  /** Empty rows stay in their places, as null. */
  keepsEmpty?: boolean
}

interface UploadOptions extends UploadKind {
  /** Absent: 'modal'. */
  progress?: 'none'
}

export interface CodedAnswer<T> {
  content: T
  /** Some actions give codes above 0 a meaning of their own. */
  ResultCode: number
}

/**
 * Requests by the name of their action. undefined means a failure that the user has been told of. Once the page is
 * closed, what follows the `await` of a read never runs; that of a save does.
 */
export function postFor(caller: Caller) {
  async function postForCode<
    T = any,
    Action extends ActionKey = OtherAction,
    Given extends Posted<Action, Given> = any
  >(action: Action, params?: Given, options: PostOptions = {}) {
    const { isJM, encrypted } = options
    const paramObj = isJM ? { ...(params as object), isJM } : params
    const url = getActionUrl()[action]
    const answer = await new Promise<CodedAnswer<T> | undefined>(resolve => {
      let answer: CodedAnswer<T> | undefined
      let isTold = !!options.byItself || !isRead(url)
      void sendRequest(caller, url, paramObj, {
        ...options,
        success: (content, ResultCode) => (answer = { content, ResultCode }),
        error: () => (isTold = true),
        finished() {
          if (answer) noteReadable(url)
          else if (!isTold) tellUnreadable(url)
          resolve(answer)
        }
      })
    })
    if (answer && encrypted) answer.content = await decryptedFields(answer.content, encrypted)
    return answer
  }

  /** Saves under the waiting sign: true when that has counted. */
  async function postSave<Action extends ActionKey = OtherAction, Given extends Posted<Action, Given> = any>(
    action: Action,
    params?: Given,
    options?: PostOptions
  ): Promise<true | undefined> {
    const answer = await postForCode(action, params, { progress: 'modal', ...options })
    return answer && true
  }

  /** Asks for the content. */
  async function post<
    T = any,
    Action extends ActionKey = OtherAction,
    Given extends Posted<Action, Given> = any
  >(action: Action, params?: Given, options?: PostOptions) {
    return (await postForCode<T, Action, Given>(action, params, options))?.content
  }

  /** Asks for rows; an answer that is no list counts as a failure, and an empty row as none. */
  async function postList<
    T = any,
    Action extends ActionKey = OtherAction,
    Given extends Posted<Action, Given> = any
  >(action: Action, params?: Given, options?: PostOptions) {
    const answer = await post(action, params, options)
    const content: T[] | undefined = options?.rowsIn && answer ? (answer[options.rowsIn] ?? []) : answer
    if (Array.isArray(content)) return options?.keepsEmpty ? content : content.filter(row => row !== null)
    if (content !== undefined && isEmpty(content)) return []
    return options?.mayBeBare && typeof content === 'object' ? [content as T] : undefined
  }

  /** Uploads files under the waiting sign; `extras` end the address. */
  function upload<T = any>(
    action: ActionKey,
    files: FileMap,
    extras?: (string | number)[],
    options: UploadOptions = {}
  ) {
    if (options.progress !== 'none') caller.showProgress()
    return new Promise<T | undefined>(resolve => {
      void sendFiles(
        caller,
        getActionUrl()[action],
        extras,
        files,
        {
          success: resolve,
          error(answer) {
            if (typeof answer === 'object') alert({ title: '错误提示', text: reasonIn(answer) })
            resolve(undefined)
          }
        },
        options
      )
    })
  }

  return { postForCode, postSave, post, postList, upload }
}
