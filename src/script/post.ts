import { alert } from '@/shell/dialogs'
import { getActionUrl, isReadRequest, type ActionKey } from './actions'
import { decryptFields } from './encryptedFields'
import { isEmpty } from './serviceValue'
import { markReadable, refusalReasonOf, toastUnreadableAnswer } from './outcome'
import { sendRequest, type CallingPage, type RequestOptions } from './request'
import type { UntypedAction, AllowedParams } from './saves'
import { sendFiles, type FilePaths, type SendFilesOptions } from './upload'

export interface PostOptions extends RequestOptions {
  /** Encrypts the values of the parameters, for hospital 7003 alone. */
  isJM?: boolean
  /** Fields of the answer, of a record or of each row, that hospital 7003 encrypts. */
  encryptedFields?: string[]
  /** Also accepts a single row in place of a list. */
  mayBeSingleRow?: boolean
  /** The answer is a record that holds the list in this field. */
  rowsField?: string
  /** Keeps empty rows in place, as null. */
  keepsEmptyRows?: boolean
}

interface UploadOptions extends SendFilesOptions {
  /** 'none': shows no loading indicator. */
  progress?: 'none'
}

export interface AnswerWithCode<T> {
  content: T
  /** Some actions give codes above 0 a meaning of their own. */
  ResultCode: number
}

/**
 * Sends requests by the name of an action. undefined means a failure, which the user has been told of unless
 * `hidesErrors`. Code after the `await` of a read never runs once the page is closed; after that of a save, it does.
 */
export function postMethodsFor(callingPage: CallingPage) {
  async function postForCode<
    T = any,
    Action extends ActionKey = UntypedAction,
    Params extends AllowedParams<Action, Params> = any
  >(action: Action, params?: Params, options: PostOptions = {}) {
    const { isJM, encryptedFields } = options
    const sentParams = isJM ? { ...(params as object), isJM } : params
    const url = getActionUrl()[action]
    // Of a save, the user is told otherwise that its outcome is unknown.
    const reportsUnreadableAnswer = !options.hidesErrors && isReadRequest(url)
    const answer = await new Promise<AnswerWithCode<T> | undefined>(resolve => {
      let answerWithCode: AnswerWithCode<T> | undefined
      let hasFailed = false
      void sendRequest(callingPage, url, sentParams, {
        ...options,
        success: (content, ResultCode) => (answerWithCode = { content, ResultCode }),
        error: () => (hasFailed = true),
        finished() {
          if (answerWithCode) markReadable(url)
          else if (!hasFailed && reportsUnreadableAnswer) toastUnreadableAnswer(url)
          resolve(answerWithCode)
        }
      })
    })
    if (answer && encryptedFields) answer.content = await decryptFields(answer.content, encryptedFields)
    return answer
  }

  /** Saves under the loading indicator. Resolves to true after a success. */
  async function postSave<
    Action extends ActionKey = UntypedAction,
    Params extends AllowedParams<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions): Promise<true | undefined> {
    const answer = await postForCode(action, params, { progress: 'modal', ...options })
    return answer && true
  }

  /** Resolves to the content of the answer. */
  async function post<
    T = any,
    Action extends ActionKey = UntypedAction,
    Params extends AllowedParams<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions) {
    return (await postForCode<T, Action, Params>(action, params, options))?.content
  }

  /** Resolves to the rows of the answer, without empty ones. An answer that is no list counts as a failure. */
  async function postList<
    T = any,
    Action extends ActionKey = UntypedAction,
    Params extends AllowedParams<Action, Params> = any
  >(action: Action, params?: Params, options?: PostOptions) {
    const answer = await post(action, params, options)
    const content: T[] | undefined = options?.rowsField && answer ? (answer[options.rowsField] ?? []) : answer
    if (Array.isArray(content)) return options?.keepsEmptyRows ? content : content.filter(row => row !== null)
    if (content !== undefined && isEmpty(content)) return []
    return options?.mayBeSingleRow && typeof content === 'object' ? [content as T] : undefined
  }

  /** Uploads files under the loading indicator; `extraSegments` are added to the address. */
  function upload<T = any>(
    action: ActionKey,
    files: FilePaths,
    extraSegments?: (string | number)[],
    options: UploadOptions = {}
  ) {
    if (options.progress !== 'none') callingPage.showProgress()
    return new Promise<T | undefined>(resolve => {
      void sendFiles(
        callingPage,
        getActionUrl()[action],
        extraSegments,
        files,
        {
          success: resolve,
          error(answer) {
            if (typeof answer === 'object') alert({ title: '错误提示', text: refusalReasonOf(answer) })
            resolve(undefined)
          }
        },
        options
      )
    })
  }

  return { postForCode, postSave, post, postList, upload }
}
