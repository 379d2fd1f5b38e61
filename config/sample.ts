// Working values for development and tests. The app and the local hospital share them;
// a build for a real hospital replaces each one by its VITE_ variable (src/script/settings.ts).

/** Request signature, AES-128-CBC: key and vector of 16 ASCII characters each. */
export const sampleSignKey = 'hemiao-sign-key1'
export const sampleSignVector = 'hemiao-sign-iv-1'

/** Encrypted fields, SM4-ECB: 16 upper-case letters and digits. */
export const sampleFieldKey = 'HEMIAOFIELDKEY01'

/** Bases of the two services on the server that also serves the app. */
export const sampleServicePath = '/hospital/main/service/'
export const sampleSecondServicePath = '/hospital/main/service2/'

/** Where that server plays the outside services: film viewer, card recognition, picture hosts. */
export const sampleOutsidePath = '/hospital/main/outside/'

/** Live messages of the same server: chat and pushes. */
export const sampleLivePath = '/hospital/main/live'

/** Typed in place of a mobile number, it opens the service settings of a debug build. */
export const sampleServiceAccessCode = '1000000001'
