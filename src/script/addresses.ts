import { settings } from './settings'

/** Public API that no page here uses. */
export const getEmailAttachFilePath = () => settings.mailAttachmentsAddress
/** Public API that no page here uses. */
export const getDefaultSlidePicturePath = () => settings.slidePicturesAddress
/** Public API that no page here uses. */
export const getGhDoctorHeadPath = () => settings.doctorPortraitsAddress
/** Base address of the identity-card pictures in applications for record copies. */
export const getDDJYResourcePath = () => settings.identityPhotosAddress

/** Folder of the private file area for downloads and text caches. */
export const getEmailCachePath = () => 'EmailAttachment/'
export const getInterFaceCachePath = () => 'interface/'
