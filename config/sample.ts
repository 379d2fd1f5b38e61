// Working values for development and tests. The app and the local hospital share them;
// a build for a real hospital replaces each one by its VITE_ variable (src/script/settings.ts).

/** Request signature, AES-128-CBC: key and vector of 16 ASCII characters each. */
export const sampleSignKey = 'hemiao-sign-key1'
export const sampleSignVector = 'hemiao-sign-iv-1'

/** Key of encrypted fields, SM4-ECB: 16 upper-case letters and digits. */
export const sampleFieldKey = 'HEMIAOFIELDKEY01'

/** The PIN that opens the signing certificates on the phone. */
export const sampleCertificatePin = '907318'

/** AES-128-CBC for parameters of the DRG page and dashboards: key of 16 lower-case letters, vector of 16 digits. */
export const sampleEmbeddedKey = 'hemiaoembeddedky'
export const sampleEmbeddedVector = '2024010120240101'

/** AES-128-CBC for the two party sites: a key of 16 ASCII characters each, and the last 8 of both vectors. */
export const samplePartyKey = 'hemiao-party-key'
export const sampleHospital0009PartyKey = 'hemiao-party0009'
export const samplePartyVectorEnd = 'hemiaodj'

/** Host name of the image viewer that takes an address template. */
export const sampleTemplateViewerHost = 'cloud-film'

/** Base paths of the two services, on the server of the app. */
export const sampleServicePath = '/hospital/main/service/'
export const sampleSecondServicePath = '/hospital/main/service2/'

/** Base path of simulated outside services: film viewer, card recognition, picture hosts. */
export const sampleOutsidePath = '/hospital/main/outside/'

/** Path of the WebSocket for chat and pushes. */
export const sampleSocketPath = '/hospital/main/live'

/** Typed in place of a phone number, this code opens the service settings of a debug build. */
export const sampleServiceAccessCode = '1000000001'

/**
 * Staff who see patients only after an approval to use their data outside the hospital. For each hospital, staff
 * numbers or "*" for everybody.
 */
export const sampleShuJuSPGongHao: Record<string, string> = {
  '0011': '*',
  '0103': '1003',
  '0004': '1001,1002,1004,1005,1006,1007,1013,1014,1015'
}

/** The agreement that the staff of hospital 0004 must accept to use the patients tab or to apply for admissions. */
export const sampleBaoMiXieYi = `您将在医院以外使用本应用查阅患者信息，请承诺对患者信息严格保密。

一、患者信息指您通过本应用获知的本院患者的全部信息。
二、保密内容包括：住院患者的基本资料、检验检查报告、生命体征、医嘱和病历；医院提供的资料；医院数据库；患者的其他信息。
三、未经医院授权，在职期间及离职后三年内，不得向任何第三方透露上述内容。
四、不得将上述内容用于医院以外的商业用途。
五、违反本协议给患者或医院造成损失的，依法承担责任。
六、本协议在职期间及离职后三年内有效。`

/** The hospital of the alliance that patients are referred up to. */
export const sampleShangJiYYMC = '桐川市人民医院'

/** The thread that online help opens if no other has been chosen. */
export const sampleFallbackHelpThreadId = 'BZ1'

/** The maker of the app, whom the about page names. */
export const sampleMakerName = '禾苗台项目组'

/** The app's credential at the online-inquiry service: client id and secret, joined by a colon, in Base64. */
export const sampleWenZhenCredential = btoa('hemiao-app:sample-secret')
