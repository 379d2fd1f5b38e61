import {
  sampleBaoMiXieYi,
  sampleCertificatePin,
  sampleFallbackOpenID,
  sampleEmbeddedKey,
  sampleEmbeddedVector,
  sampleFieldKey,
  sampleLivePath,
  sampleMaker,
  sampleOutsidePath,
  sampleOwnPartyKey,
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
  sampleTemplateViewer
} from '../../config/sample'

const env = import.meta.env

const cardQuery = 'head_portrait=1&encoding=gb2312&crop_image=1&recognize_mode=1'

/** What a build for a hospital sets for itself. Bases end in "/". Never show or log the keys. */
export const settings = {
  service: env.VITE_SERVICE || sampleServicePath,
  /** The second service, for community doctors. */
  secondService: env.VITE_SECOND_SERVICE || sampleSecondServicePath,

  /** Chat and pushes: a WebSocket address. */
  live: env.VITE_LIVE || sampleLivePath,

  /** Request signature: key and vector of 16 ASCII characters. */
  signKey: env.VITE_SIGN_KEY || sampleSignKey,
  signVector: env.VITE_SIGN_VECTOR || sampleSignVector,
  /** Encrypted fields (SM4-ECB over UTF-8, as hexadecimal): 16 upper-case letters and digits. */
  fieldKey: env.VITE_FIELD_KEY || sampleFieldKey,

  /** Who issues signing certificates, and the PIN of the kit that keeps them on the phone: 6 digits. */
  certificateAuthority: env.VITE_CERTIFICATE_AUTHORITY || `${sampleOutsidePath}ca/`,
  certificatePin: env.VITE_CERTIFICATE_PIN || sampleCertificatePin,

  /** Pages append their query to the film viewer's address. */
  filmViewer: `${env.VITE_FILM_VIEWER || sampleOutsidePath}WebImageView.aspx?`,
  /** The code under which that viewer knows the hospital. */
  filmViewerCode: env.VITE_FILM_VIEWER_CODE || '0004',
  /** The viewer of hospital 1002, which is told nothing. */
  fixedFilmViewer: env.VITE_FIXED_FILM_VIEWER || `${sampleOutsidePath}film-desk`,
  /** The nursing record of hospital 0007. */
  nursingRecord: `${env.VITE_NURSING_RECORD || sampleOutsidePath}NursingRecord.aspx`,
  /** A temperature chart, with the record number and the ward that it shows. */
  temperatureChart: env.VITE_TEMPERATURE_CHART || `${sampleOutsidePath}temperature?mrn=0&wardCode=0`,
  cardRecognition: `${env.VITE_CARD_RECOGNITION || sampleOutsidePath}icr/recognize_id_card?${cardQuery}`,
  mailAttachments: `${env.VITE_MAIL_ATTACHMENTS || sampleOutsidePath}EmailAttachFile/`,
  slidePictures: `${env.VITE_SLIDE_PICTURES || sampleOutsidePath}Resource/Document/NetworkDisk/System/`,
  doctorHeads: `${env.VITE_DOCTOR_HEADS || sampleOutsidePath}Head/0004/`,
  /** https only: these are photos of identity cards. */
  inquiryPictures: `${env.VITE_INQUIRY_PICTURES || sampleOutsidePath}Inquiry/`,

  /** The service that issues doctors' certificates and verifies the signatures of clinic visits. */
  eSignature: env.VITE_E_SIGNATURE || `${sampleOutsidePath}esign/`,

  /** The online-inquiry service, unless the hospital names its own: tokens, the doctors' site, this app's credential. */
  wenZhenTokenUrl: env.VITE_WENZHEN_TOKEN_URL || `${sampleOutsidePath}wenzhen`,
  wenZhenUrl: env.VITE_WENZHEN_URL || `${sampleOutsidePath}wenzhen/doctor`,
  wenZhenCredential: env.VITE_WENZHEN_CREDENTIAL || sampleWenZhenCredential,
  /** The DRG page, with the key and vector of what is encrypted for it and for the dashboards. */
  drgPage: `${env.VITE_DRG_PAGE || `${sampleOutsidePath}drg/`}dist/#/Drgs`,
  embeddedKey: env.VITE_EMBEDDED_KEY || sampleEmbeddedKey,
  embeddedVector: env.VITE_EMBEDDED_VECTOR || sampleEmbeddedVector,
  /** The BI server's list of its pages, and its chart of today's registrations. */
  biContent: `${env.VITE_BI_SERVER || sampleOutsidePath}BiCloud/api/Content/GetContent`,
  biRegistrations: env.VITE_BI_REGISTRATIONS || `${env.VITE_BI_SERVER || sampleOutsidePath}Bi/GuaHao.html`,
  /** Servers beside the service's own that a hospital's modules may send the sign-in to: origins, separated by ",". */
  moduleOrigins: String(env.VITE_MODULE_ORIGINS ?? '')
    .split(/[\s,]+/)
    .filter(Boolean),
  /** https only: its address says who the user is. */
  decisionSupport: `${env.VITE_DECISION_SUPPORT || `${sampleOutsidePath}decisions/`}login.aspx`,
  /** Host name of the image viewer that takes an address template. */
  templateViewer: env.VITE_TEMPLATE_VIEWER || sampleTemplateViewer,
  /** Where the app that shows images can be had. */
  imagingAppStore: {
    ios: env.VITE_IMAGING_APP_IOS || `${sampleOutsidePath}store/ios`,
    android: env.VITE_IMAGING_APP_ANDROID || `${sampleOutsidePath}store/android`
  },
  /** The party sites, the general one and that of hospital 0009, with the keys of the staff number. */
  partySite: env.VITE_PARTY_SITE || `${sampleOutsidePath}party/`,
  partyKey: env.VITE_PARTY_KEY || samplePartyKey,
  ownPartySite: env.VITE_OWN_PARTY_SITE || `${sampleOutsidePath}party/`,
  ownPartyKey: env.VITE_OWN_PARTY_KEY || sampleOwnPartyKey,
  partyVectorEnd: env.VITE_PARTY_VECTOR_END || samplePartyVectorEnd,
  /** The result page of the medical search that the sections of a case lead to. */
  medicalSearch: `${env.VITE_MEDICAL_SEARCH || `${sampleOutsidePath}medsearch/`}se`,
  /** The number that the pages of home visits call. */
  homeVisitPhone: env.VITE_HOME_VISIT_PHONE || '16100000000',

  /** Opens the service settings of a debug build from the sign-in page: 10 digits. */
  serviceAccessCode: env.VITE_SERVICE_ACCESS_CODE || sampleServiceAccessCode,

  /** JSON text: for each hospital "*" or the staff numbers whose use of patients' data must be approved. */
  CS_ShuJuSPGongHao: env.VITE_SHUJUSP_GONGHAO
    ? (JSON.parse(env.VITE_SHUJUSP_GONGHAO) as Record<string, string>)
    : sampleShuJuSPGongHao,
  CS_BaoMiXieYi: env.VITE_BAOMI_XIEYI || sampleBaoMiXieYi,

  /** Name of the hospital that patients are referred up to. */
  CS_ShangJiYYMC: env.VITE_SHANGJI_YYMC || sampleShangJiYYMC,

  /** The thread of online help that opens when no other is named. */
  fallbackOpenID: env.VITE_FALLBACK_OPEN_ID || sampleFallbackOpenID,

  /** Who makes the app, as the about page names them. */
  maker: env.VITE_MAKER || sampleMaker,

  /** Shows answers that cannot be read instead of passing over them. */
  isShowError: env.VITE_SHOW_ERROR === 'true'
}
