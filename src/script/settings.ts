import {
  sampleBaoMiXieYi,
  sampleCertificatePin,
  sampleFallbackHelpThreadId,
  sampleEmbeddedKey,
  sampleEmbeddedVector,
  sampleFieldKey,
  sampleSocketPath,
  sampleMakerName,
  sampleOutsidePath,
  sampleHospital0009PartyKey,
  samplePartyKey,
  samplePartyVectorEnd,
  sampleSecondServicePath,
  sampleServiceAccessCode,
  sampleServicePath,
  sampleShangJiYYMC,
  sampleShuJuSPGongHao,
  sampleSignKey,
  sampleSignVector,
  sampleWenZhenCredential,
  sampleTemplateViewerHost
} from '../../config/sample'

const env = import.meta.env

const cardRecognitionQuery = 'head_portrait=1&encoding=gb2312&crop_image=1&recognize_mode=1'

/** Settings that a hospital's build can replace. Base addresses end in "/". Never show or log the keys. */
export const settings = {
  serviceAddress: env.VITE_SERVICE || sampleServicePath,
  /** The second service, for community doctors. */
  secondServiceAddress: env.VITE_SECOND_SERVICE || sampleSecondServicePath,

  /** Chat and pushes: a WebSocket address. */
  socketAddress: env.VITE_LIVE || sampleSocketPath,

  /** Request signature: key and vector of 16 ASCII characters. */
  signKey: env.VITE_SIGN_KEY || sampleSignKey,
  signVector: env.VITE_SIGN_VECTOR || sampleSignVector,
  /** Encrypted fields (SM4-ECB over UTF-8, as hexadecimal): 16 upper-case letters and digits. */
  fieldKey: env.VITE_FIELD_KEY || sampleFieldKey,

  /** Who issues signing certificates, and the PIN of the kit that keeps them on the phone: 6 digits. */
  certificateAuthorityAddress: env.VITE_CERTIFICATE_AUTHORITY || `${sampleOutsidePath}ca/`,
  certificatePin: env.VITE_CERTIFICATE_PIN || sampleCertificatePin,

  /** Pages append their query to the film viewer's address. */
  filmViewerAddress: `${env.VITE_FILM_VIEWER || sampleOutsidePath}WebImageView.aspx?`,
  /** The hospital's code in the film viewer. */
  filmViewerCode: env.VITE_FILM_VIEWER_CODE || '0004',
  /** The film viewer of hospital 1002, which takes no parameters. */
  fixedFilmViewerAddress: env.VITE_FIXED_FILM_VIEWER || `${sampleOutsidePath}film-desk`,
  /** The nursing record of hospital 0007. */
  nursingRecordAddress: `${env.VITE_NURSING_RECORD || sampleOutsidePath}NursingRecord.aspx`,
  /** Address of a temperature chart, with its record number and ward. */
  temperatureChartAddress: env.VITE_TEMPERATURE_CHART || `${sampleOutsidePath}temperature?mrn=0&wardCode=0`,
  cardRecognitionAddress: `${env.VITE_CARD_RECOGNITION || sampleOutsidePath}icr/recognize_id_card?${cardRecognitionQuery}`,
  mailAttachmentsAddress: `${env.VITE_MAIL_ATTACHMENTS || sampleOutsidePath}EmailAttachFile/`,
  slidePicturesAddress: `${env.VITE_SLIDE_PICTURES || sampleOutsidePath}Resource/Document/NetworkDisk/System/`,
  doctorPortraitsAddress: `${env.VITE_DOCTOR_HEADS || sampleOutsidePath}Head/0004/`,
  /** https only: these are photos of identity cards. */
  identityPhotosAddress: `${env.VITE_INQUIRY_PICTURES || sampleOutsidePath}Inquiry/`,

  /** The service that issues doctors' certificates and verifies the signatures of clinic visits. */
  eSignatureAddress: env.VITE_E_SIGNATURE || `${sampleOutsidePath}esign/`,

  /** Online inquiry, unless the hospital's parameters name another: token service, doctors' site, app credential. */
  wenZhenTokenUrl: env.VITE_WENZHEN_TOKEN_URL || `${sampleOutsidePath}wenzhen`,
  wenZhenUrl: env.VITE_WENZHEN_URL || `${sampleOutsidePath}wenzhen/doctor`,
  wenZhenCredential: env.VITE_WENZHEN_CREDENTIAL || sampleWenZhenCredential,
  /** The DRG page, and the key and vector that encrypt its parameters and those of the dashboards. */
  drgPageAddress: `${env.VITE_DRG_PAGE || `${sampleOutsidePath}drg/`}dist/#/Drgs`,
  embeddedKey: env.VITE_EMBEDDED_KEY || sampleEmbeddedKey,
  embeddedVector: env.VITE_EMBEDDED_VECTOR || sampleEmbeddedVector,
  /** The BI server's list of its pages, and its chart of today's registrations. */
  biPageListAddress: `${env.VITE_BI_SERVER || sampleOutsidePath}BiCloud/api/Content/GetContent`,
  biRegistrationsChartAddress:
    env.VITE_BI_REGISTRATIONS || `${env.VITE_BI_SERVER || sampleOutsidePath}Bi/GuaHao.html`,
  /** Further servers that a hospital's modules may send the user's token to: origins, separated by ",". */
  moduleOrigins: String(env.VITE_MODULE_ORIGINS ?? '')
    .split(/[\s,]+/)
    .filter(Boolean),
  /** https only: the query identifies the user. */
  decisionSupportAddress: `${env.VITE_DECISION_SUPPORT || `${sampleOutsidePath}decisions/`}login.aspx`,
  /** Host name of the image viewer whose address is a template. */
  templateViewerHost: env.VITE_TEMPLATE_VIEWER || sampleTemplateViewerHost,
  imagingAppStoreAddresses: {
    ios: env.VITE_IMAGING_APP_IOS || `${sampleOutsidePath}store/ios`,
    android: env.VITE_IMAGING_APP_ANDROID || `${sampleOutsidePath}store/android`
  },
  /** Sites for Party members, the general one and that of hospital 0009, and keys to encrypt the staff number. */
  partySiteAddress: env.VITE_PARTY_SITE || `${sampleOutsidePath}party/`,
  partyKey: env.VITE_PARTY_KEY || samplePartyKey,
  hospital0009PartySiteAddress: env.VITE_OWN_PARTY_SITE || `${sampleOutsidePath}party/`,
  hospital0009PartyKey: env.VITE_OWN_PARTY_KEY || sampleHospital0009PartyKey,
  partyVectorEnd: env.VITE_PARTY_VECTOR_END || samplePartyVectorEnd,
  /** Result page of the medical search, which the sections of a case link to. */
  medicalSearchAddress: `${env.VITE_MEDICAL_SEARCH || `${sampleOutsidePath}medsearch/`}se`,
  homeVisitPhone: env.VITE_HOME_VISIT_PHONE || '16100000000',

  /** 10 digits. In a debug build, a tap on the logo opens the service settings if they are typed as phone number. */
  serviceAccessCode: env.VITE_SERVICE_ACCESS_CODE || sampleServiceAccessCode,

  /** JSON text: for each hospital "*" or the staff numbers whose use of patients' data must be approved. */
  CS_ShuJuSPGongHao: env.VITE_SHUJUSP_GONGHAO
    ? (JSON.parse(env.VITE_SHUJUSP_GONGHAO) as Record<string, string>)
    : sampleShuJuSPGongHao,
  CS_BaoMiXieYi: env.VITE_BAOMI_XIEYI || sampleBaoMiXieYi,

  /** Name of the hospital that patients are referred up to. */
  CS_ShangJiYYMC: env.VITE_SHANGJI_YYMC || sampleShangJiYYMC,

  /** Id of the online-help thread that opens when the page gets no other. */
  fallbackHelpThreadId: env.VITE_FALLBACK_OPEN_ID || sampleFallbackHelpThreadId,

  makerName: env.VITE_MAKER || sampleMakerName,

  /** Shows an additional alert when an answer can't be read or an upload is refused. */
  isShowError: env.VITE_SHOW_ERROR === 'true'
}
