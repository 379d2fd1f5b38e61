const appName = '禾苗台'

const titleByHospital: Record<string, (hospitalName: string) => string> = {
  '0004': name => `${name}-${appName}`,
  '2021': name => `${name}-${appName}`,
  '0011': () => `鹭汀医院${appName}`,
  '0103': name => name,
  '2016': () => '袖珍郎中'
}

/** Some hospitals run the app under a name of their own. */
export const homeTitleOf = (hospitalId: string, hospitalName: string): string =>
  titleByHospital[hospitalId]?.(hospitalName) ?? appName
