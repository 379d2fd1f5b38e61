import { alert } from '@/shell/dialogs'
import { getActionUrl, isRead, type ActionKey } from './actions'
import { decryptedFields } from './encryptedFields'
import { isEmpty } from './loose'
import { markReadable, reasonIn, toastUnreadable } from './outcome'
import { sendRequest, type Caller, type RequestOptions } from './request'
import type { OtherAction, Posted } from './saves'
import { sendFiles, type FileMap, type UploadKind } from './upload'

export interface PostOptions extends RequestOptions {
  /** Encrypts the values of the parameters, for hospital 7003 alone. */
  isJM?: boolean
  /** Fields of the answer, of a record or of each row, that hospital 7003 encrypts. */
  encrypted?: string[]
  /** Also accepts a single row in place of a list. */
  mayBeSingleRow?: boolean
  /** The answer is a record that holds the list in this field. */
  rowsIn?: string
  /** Keeps empty rows in place, as null. */
  keepsEmpty?: boolean
}

interface UploadOptions extends UploadKind {
  /** 'none': shows no loading indicator. */
  progress?: 'none'
}

export interface CodedAnswer<T> {
  content: T
  /** Some actions give codes above 0 a meaning of their own. */
  ResultCode: number
}

/**
 * Sends requests by the name of an action. undefined means a failure, which the user has been told of unless
 * `isSilent`. Code after the `await` of a read never runs once the page is closed; after that of a save, it does.
 */
export function postFor(caller: Caller) {
  async function postForCode<
    T = any,
    Action extends ActionKey = OtherAction,
    Params extends Posted<Action, Params> = any
  >(action: Action, params?: Params, options: PostOptions = {}) {
    const { isJM, encrypted } = options
    const paramObj = isJM ? { ...(params as object), isJM } : params
    const url = getActionUrl()[action]
    const answer = await new Promise<CodedAnswer<T> | undefined>(resolve => {
      let answer: CodedAnswer<T> | undefined
      let isHandled = !!options.isSilent || !isRead(url)
      void sendRequest(caller, url, paramObj, {
        ...options,
        success: (content, ResultCode) => (answer = { content, ResultCode }),
        error: () => (isHandled = true),
        finished() {
          if (answer) markReadable(url)
          else if (!isHandled) toastUnreadable(url)
          resolve(answer)
        }
      })
    })
    if (answer && encrypted) answer.content = await decryptedFields(answer.content, encrypted)
    return answer
  }

  /** Saves under the loading indicator. Resolves to true after a success. */
  async function postSave<
    Action extends ActionKey = OtherAction,
    Params extends Posted<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions): Promise<true | undefined> {
    const answer = await postForCode(action, params, { progress: 'modal', ...options })
    return answer && true
  }

  /** Resolves to the content of the answer. */
  async function post<
    T = any,
    Action extends ActionKey = OtherAction,
    Params extends Posted<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions) {
    return (await postForCode<T, Action, Params>(action, params, options))?.content
  }

  /** Resolves to the rows of the answer, without empty ones. An answer that is no list counts as a failure. */
  async function postList<
    T = any,
    Action extends ActionKey = OtherAction,
    Params extends Posted<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions) {
    const answer = await post(action, params, options)
    const content: T[] | undefined = options?.rowsIn && answer ? (answer[options.rowsIn] ?? []) : answer
    if (Array.isArray(content)) return options?.keepsEmpty ? content : content.filter(row => row !== null)
    if (content !== undefined && isEmpty(content)) return []
    return options?.mayBeSingleRow && typeof content === 'object' ? [content as T] : undefined
  }

  /** Uploads files under the loading indicator; `extras` are added to the address. */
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
