import type { CopyApplication, RequestedRecord } from '../../../src/script/rows/recordCopies'
import { addDays, atHour, serverDate } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import { inventBirthDate, inventIdentityNumber, inventName } from '../people'
import { inventCase } from '../wards'

const PENDING_COUNT = 4
const REVIEWED_COUNT = 13
const copyContents = ['全部客观病历', '入院记录、出院记录', '出院记录、检验检查报告']
const purposes = ['用于商业保险理赔', '用于异地医保报销', '外院就诊需要', null]

/** Former patients' applications for copies of their records, the newest first. */
export const copyApplicationsOf = memoize((institution: Institution) =>
  Array.from({ length: PENDING_COUNT + REVIEWED_COUNT }, (_, index) => {
    const random = new Random(`record copy ${institution.id} ${index}`)
    const application = createApplication(institution, random, index)
    return index < PENDING_COUNT ? application : withReview(application, institution, random)
  })
)

function createApplication({ departments, staff, worldStart }: Institution, random: Random, index: number) {
  const department = random.pick(departments.filter(hasWard).filter(candidate => candidate.name !== '儿科'))
  const { illness, sex, age } = inventCase(random, department)
  const birth = inventBirthDate(random, age, worldStart)
  const name = inventName(random, sex, birth)
  const appliedAt = atHour(addDays(worldStart, -index - 1), random.integer(8, 20), random.integer(0, 59))
  const BingAnHao = `00${random.digits(6)}`
  const createStayRecord = (daysAgo: number): RequestedRecord => ({
    BingAnHao,
    ChuYuanZD: illness,
    RuYuanSJ: serverDate(addDays(appliedAt, -daysAgo - random.integer(5, 12))),
    ChuYuanSJ: serverDate(addDays(appliedAt, -daysAgo)),
    KeShi: department.name,
    ZhuZhiYS: staff.find(person => person.department === department && person.title === '主治医师')!.name,
    FuYinFS: random.integer(1, 2),
    FuYinNR: random.pick(copyContents),
    ZiDingYNR: random.pick(purposes),
    ShenHeZT: 0,
    ShenHeSBYY: null
  })
  const ifByCourier = <T>(value: T) => (index % 3 === 1 ? null : value)
  const application: CopyApplication & { ID: number } = {
    ID: index + 1,
    BingRenXM: name,
    ShenFenZH: inventIdentityNumber(random, sex, birth),
    ShenQingSJ: serverDate(appliedAt),
    ShenFenZZMZP: 'IDCard/front.svg',
    ShenFenZFMZP: 'IDCard/back.svg',
    ShouChiSFZZP: 'IDCard/held.svg',
    ZhuYuanBLDYMX: index % 4 ? [createStayRecord(20)] : [createStayRecord(15), createStayRecord(380)],
    ShenQingZT: 2,
    YaJin: 100,
    ShiJiJE: null,
    TuiKuanJE: null,
    HuoQuFS: ifByCourier(1) ?? 2,
    KuaiDiGS: null,
    YunDanHao: null,
    ShouJianRen: ifByCourier(name),
    ShouJianRSJ: ifByCourier(`161${random.digits(8)}`),
    ShouJianRDZ: ifByCourier(
      `云溪市槐荫区禾苗路${random.integer(1, 200)}号${random.integer(1, 12)}幢${random.integer(1, 6)}02室`
    ),
    ShouJianRYB: ifByCourier('310000'),
    ShenHeRID: null,
    ShenHeRXM: null
  }
  return application
}

function withReview(
  application: ReturnType<typeof createApplication>,
  { staff }: Institution,
  random: Random
) {
  const clerk = staff.findLast(({ department }) => department.name === '医务部')!
  const isRefused = application.ID % 6 === 0
  const reviewFields = isRefused
    ? { ShenHeZT: 2, ShenHeSBYY: '身份证照片不清晰，请重新上传' }
    : { ShenHeZT: 1 }
  const copyFee = random.integer(30, 120) / 2
  return {
    ...application,
    ZhuYuanBLDYMX: application.ZhuYuanBLDYMX!.map(record => ({ ...record, ...reviewFields })),
    ShenQingZT: isRefused ? -1 : 4,
    ...(!isRefused && { ShiJiJE: copyFee, TuiKuanJE: 100 - copyFee }),
    ...(!isRefused && application.HuoQuFS === 1 && { KuaiDiGS: 'EMS', YunDanHao: `11${random.digits(11)}` }),
    ShenHeRID: clerk.staffNumber,
    ShenHeRXM: clerk.name
  }
}
