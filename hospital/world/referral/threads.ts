import { addDays } from '../../dates'
import { defaultHospitalId } from '../../institutions'
import { memoize } from '../../memoize'
import type { World } from '..'
import type { Patient } from '../patient'
import type { Staff } from '../staff'

/** A doctor asks one of another institution for advice. */
export interface AdviceThread {
  id: string
  askingDoctor: Staff
  consultedDoctor: Staff
  patient?: Patient
  messages: { author: Staff; sentAt: Date; text: string; isRead: boolean }[]
}

export const adviceThreadsOf = memoize((world: World): AdviceThread[] => {
  const { worldStart, inpatients } = world.institution(defaultHospitalId)
  const [wardDoctor, communityDoctor, upperHospitalDoctor] = [
    '13811111111',
    '13855555555',
    '13800000009'
  ].map(phone => world.usersWithPhone(phone)[0])
  /** The two doctors write in turn, and the last message is unread. */
  const createThread = (
    id: string,
    askingDoctor: Staff,
    consultedDoctor: Staff,
    patient: Patient | undefined,
    texts: string[]
  ) => ({
    id,
    askingDoctor,
    consultedDoctor,
    patient,
    messages: texts.map((text, index) => ({
      author: index % 2 ? consultedDoctor : askingDoctor,
      sentAt: addDays(worldStart, (index - texts.length) * 0.1),
      text,
      isRead: index < texts.length - 1
    }))
  })
  return [
    createThread('BZ1', communityDoctor, wardDoctor, inpatients[2], [
      '这位患者下转后，社区随访需要注意什么？',
      '出院带药按时服用，每周测血压、心率和体重，两周后复查电解质和肾功能。',
      '好的。出现哪些情况需要转回医院？'
    ]),
    createThread('BZ2', communityDoctor, wardDoctor, undefined, [
      '高血压患者三种降压药足量使用，血压仍在160/100mmHg左右，需要上转吗？',
      '先确认服药依从性并做动态血压；仍不达标请预约心内科，排查继发性高血压。'
    ]),
    createThread('BZ3', wardDoctor, upperHospitalDoctor, inpatients[0], [
      '患者病情反复，想转贵院进一步诊治，近期有床位吗？',
      '后天有床位，请先提交上转病历，并带齐影像资料。'
    ])
  ]
})
