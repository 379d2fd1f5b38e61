import { memoize } from '../memoize'
import { Random } from '../random'
import { illnesses } from './data/illnesses'
import type { IllnessName, Illness } from './illness'
import type { Staff } from './staff'

/** A person's settings in the app, under the names of the service's fields. */
export const settingsOf = memoize((person: Staff): Record<string, any> => {
  const random = new Random(`settings ${person.id}`)
  return {
    /** Path below the hospital's address, '' without a picture. */
    TouXiang: '',
    ...(person.category === '医生' && introductionOf(person, random)),
    ZaiXianWZBZ: 1,
    TuWenZXBZ: 1,
    FuZhenPYBZ: 1,
    JiaHaoSQBZ: 0,
    JieShouXXTZ: 1,
    ShengYinZD: 1,
    MianDaRao: 0,
    KaiShiSJ: '',
    JieShuSJ: ''
  }
})

/** Address of a person's picture, '' without one. */
export function pictureAddressOf(person: Staff, addressOf: (path: string) => string): string {
  const { TouXiang } = settingsOf(person)
  return TouXiang && addressOf(TouXiang)
}

function introductionOf({ department, title }: Staff, random: Random) {
  const treatedIllnesses = Object.entries<Illness>(illnesses)
    .filter(([, { departments }]) => departments?.includes(department.name))
    .map(([name]) => name as IllnessName)
  const expertise = treatedIllnesses.length
    ? `${treatedIllnesses.slice(0, 5).join('、')}的诊治`
    : '常见病、多发病的诊治及健康管理'
  return {
    YiShengJJ: `${department.name}${title}，从事临床工作${random.integer(8, 26)}年，注重与患者沟通，参与多项临床研究。`,
    YiShengSC: expertise
  }
}
