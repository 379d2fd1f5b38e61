import type { CopyApplication, RequestedRecord } from '../../../src/script/rows/recordCopies'
import { addDays, atHour, serverDate } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import { birthOf, identityNumber, personName } from '../people'
import { inventStory } from '../wards'

const PENDING = 4
const REVIEWED = 13
const contents = ['全部客观病历', '入院记录、出院记录', '出院记录、检验检查报告']
const purposes = ['用于商业保险理赔', '用于异地医保报销', '外院就诊需要', null]

/** Former patients' applications for copies of their records, the newest first. */
export const copyApplicationsOf = oncePer((institution: Institution) =>
  Array.from({ length: PENDING + REVIEWED }, (_, position) => {
    const random = new Random(`record copy ${institution.id} ${position}`)
    const application = createApplication(institution, random, position)
    return position < PENDING ? application : review(application, institution, random)
  })
)

function createApplication({ departments, staff, began }: Institution, random: Random, position: number) {
  const department = random.pick(departments.filter(hasWard).filter(ward => ward.name !== '儿科'))
  const { illness, sex, age } = inventStory(random, department)
  const birth = birthOf(random, age, began)
  const name = personName(random, sex, birth)
  const applied = atHour(addDays(began, -position - 1), random.whole(8, 20), random.whole(0, 59))
  const BingAnHao = `00${random.digits(6)}`
  const stay = (daysAgo: number): RequestedRecord => ({
    BingAnHao,
    ChuYuanZD: illness,
    RuYuanSJ: serverDate(addDays(applied, -daysAgo - random.whole(5, 12))),
    ChuYuanSJ: serverDate(addDays(applied, -daysAgo)),
    KeShi: department.name,
    ZhuZhiYS: staff.find(person => person.department === department && person.title === '主治医师')!.name,
    FuYinFS: random.whole(1, 2),
    FuYinNR: random.pick(contents),
    ZiDingYNR: random.pick(purposes),
    ShenHeZT: 0,
    ShenHeSBYY: null
  })
  const byCourier = <T>(value: T) => (position % 3 === 1 ? null : value)
  const application: CopyApplication & { ID: number } = {
    ID: position + 1,
    BingRenXM: name,
    ShenFenZH: identityNumber(random, sex, birth),
    ShenQingSJ: serverDate(applied),
    ShenFenZZMZP: 'IDCard/front.svg',
    ShenFenZFMZP: 'IDCard/back.svg',
    ShouChiSFZZP: 'IDCard/held.svg',
    ZhuYuanBLDYMX: position % 4 ? [stay(20)] : [stay(15), stay(380)],
    ShenQingZT: 2,
    YaJin: 100,
    ShiJiJE: null,
    TuiKuanJE: null,
    HuoQuFS: byCourier(1) ?? 2,
    KuaiDiGS: null,
    YunDanHao: null,
    ShouJianRen: byCourier(name),
    ShouJianRSJ: byCourier(`161${random.digits(8)}`),
    ShouJianRDZ: byCourier(
      `云溪市槐荫区禾苗路${random.whole(1, 200)}号${random.whole(1, 12)}幢${random.whole(1, 6)}02室`
    ),
    ShouJianRYB: byCourier('310000'),
    ShenHeRID: null,
    ShenHeRXM: null
  }
  return application
}

function review(application: ReturnType<typeof createApplication>, { staff }: Institution, random: Random) {
  const clerk = staff.findLast(({ department }) => department.name === '医务部')!
  const isRefused = application.ID % 6 === 0
  const verdict = isRefused ? { ShenHeZT: 2, ShenHeSBYY: '身份证照片不清晰，请重新上传' } : { ShenHeZT: 1 }
  const total = random.whole(30, 120) / 2
  return {
    ...application,
    ZhuYuanBLDYMX: application.ZhuYuanBLDYMX!.map(record => ({ ...record, ...verdict })),
    ShenQingZT: isRefused ? -1 : 4,
    ...(!isRefused && { ShiJiJE: total, TuiKuanJE: 100 - total }),
    ...(!isRefused && application.HuoQuFS === 1 && { KuaiDiGS: 'EMS', YunDanHao: `11${random.digits(11)}` }),
    ShenHeRID: clerk.number,
    ShenHeRXM: clerk.name
  }
}
