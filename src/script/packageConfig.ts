import { files } from '@/shell/files'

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

export const packageConfig = (): PackageConfig => JSON.parse(files.packageText('config.txt') || '{}')
