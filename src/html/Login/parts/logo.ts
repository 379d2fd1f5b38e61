import logo from '@/kit/pictures/logo.svg'
// `no-inline` keeps these seldom seen logos out of everybody's first script.
import logo0103 from './pictures/logo-0103.svg?no-inline'
import logo0104 from './pictures/logo-0104.svg?no-inline'

/** Some hospitals run the app under a logo of their own. */
export function logoFor(appName: string, hospitalId: string): string {
  if (appName === '青桐舍') return logo0103
  return hospitalId === '0104' ? logo0104 : logo
}
