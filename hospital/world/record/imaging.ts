import { sampleTemplateViewerHost } from '../../../config/sample'
import type { ImagingSettings } from '../../../src/script/rows/exams'

export const imagingCredentials = {
  funtype: 'GetViewerUrl',
  key: 'sample-signing-key',
  clientId: 'hemiao',
  clientSecret: 'sample-client-secret',
  providerId: 'hemiao',
  providerKey: 'sample-provider-key'
}
const { funtype, key, clientId, clientSecret, providerId, providerKey } = imagingCredentials

const toExternalServiceAddress = (path: string) => `{hospital}outside/${path}`
const toImagingParameters = (settings: ImagingSettings) => ({ 云影像地址: JSON.stringify(settings) })

/** The parameters that tell the app how to open a hospital's images. */
export const imagingParameters = {
  /** Each report holds the address of its images. If it is missing, the app opens the imaging app. */
  byReport: toImagingParameters({}),
  bySignedAddress: (hospitalId: string) =>
    toImagingParameters({ url: toExternalServiceAddress(`signed-imaging/${hospitalId}`), funtype, key }),
  byToken: (hospitalId: string) =>
    toImagingParameters({
      pacsUrl: toExternalServiceAddress(`MicroImg/GetThirdPartyLoginUrl/${hospitalId}`),
      tokenUrl: toExternalServiceAddress('MicroImg/token'),
      clientId,
      clientSecret
    }),
  byTemplate: (hospitalId: string) =>
    toImagingParameters({
      url: toExternalServiceAddress(
        `${sampleTemplateViewerHost}/${hospitalId}?name=[name]&cardNo=[cardNo]&hospOrderId=[hospOrderId]`
      )
    }),
  byCloud: (hospitalId: string) =>
    toImagingParameters({
      zhunBeiDZ: toExternalServiceAddress('cloud-images/prepare'),
      yunYingXiangUrl: toExternalServiceAddress('cloud-images/result'),
      providerId,
      providerKey,
      hospitalId
    })
}

/** Hospitals whose reports don't hold the address of their images. */
export const hospitalIdsWithoutImageAddress = ['0001', '0008']

/** Where the film of an exam is shown, below the local hospital's address. */
export const examImagePath = (hospitalId: string, examId: string) => `outside/film/${hospitalId}/${examId}`
