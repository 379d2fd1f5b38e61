import { files } from '@/shell/files'
import { readJson } from './json'

/** What the package's file config.txt sets. */
export interface PackageConfig {
  /** "1": people may register themselves. */
  AllowRegist?: string
  HospitalID?: string
  SystemUpdateTime?: string
  SystemUpdateText?: string
  ShowJiGou?: string
  MiMaOrgin?: string
}

/** config.txt is edited by hand on the server: a mistake must not break the sign-in or the home page's messages. */
export const readPackageConfig = (): PackageConfig => readJson(files.readPackageText('config.txt')) ?? {}
