import { settings } from './settings'

/** Promised by name, no page uses it. */
export const getEmailAttachFilePath = () => settings.mailAttachments
/** Promised by name, no page uses it. */
export const getDefaultSlidePicturePath = () => settings.slidePictures
/** Promised by name, no page uses it. */
export const getGhDoctorHeadPath = () => settings.doctorHeads
/** Where the identity-card pictures of record-copy applications lie. */
export const getDDJYResourcePath = () => settings.inquiryPictures

/** Folder of the private file area for downloads and text caches. */
export const getEmailCachePath = () => 'EmailAttachment/'
export const getInterFaceCachePath = () => 'interface/'
