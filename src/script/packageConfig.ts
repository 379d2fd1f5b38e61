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

/** It is edited by hand on the web server: a slip there must cost neither the sign-in nor the messages of the home page. */
export const packageConfig = (): PackageConfig => readJson(files.packageText('config.txt')) ?? {}
