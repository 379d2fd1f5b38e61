import { sampleTemplateViewer } from '../../../config/sample'
import type { ImagingSettings } from '../../../src/script/rows/exams'

export const imagingKeys = {
  funtype: 'GetViewerUrl',
  key: 'sample-signing-key',
  clientId: 'hemiao',
  clientSecret: 'sample-client-secret',
  providerId: 'hemiao',
  providerKey: 'sample-provider-key'
}
const { funtype, key, clientId, clientSecret, providerId, providerKey } = imagingKeys

const at = (path: string) => `{hospital}outside/${path}`
const setting = (settings: ImagingSettings) => ({ 云影像地址: JSON.stringify(settings) })

/** The parameters that tell the app how to open a hospital's images. */
export const imaging = {
  /** Each report holds the address of its images. If it is missing, the app opens the imaging app. */
  byReport: setting({}),
  signed: (code: string) => setting({ url: at(`signed-imaging/${code}`), funtype, key }),
  token: (code: string) =>
    setting({
      pacsUrl: at(`MicroImg/GetThirdPartyLoginUrl/${code}`),
      tokenUrl: at('MicroImg/token'),
      clientId,
      clientSecret
    }),
  template: (code: string) =>
    setting({
      url: at(`${sampleTemplateViewer}/${code}?name=[name]&cardNo=[cardNo]&hospOrderId=[hospOrderId]`)
    }),
  cloud: (hospitalId: string) =>
    setting({
      zhunBeiDZ: at('cloud-images/prepare'),
      yunYingXiangUrl: at('cloud-images/result'),
      providerId,
      providerKey,
      hospitalId
    })
}

/** Hospitals whose reports don't hold the address of their images. */
export const withoutReportAddresses = ['0001', '0008']

/** Where the film of an exam is shown, below the local hospital's address. */
export const filmPath = (code: string, examId: string) => `outside/film/${code}/${examId}`
