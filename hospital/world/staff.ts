import { accounts } from '../accounts'
import { pinyinInitials } from '../pinyin'
import { Random } from '../random'
import { hasWard, type Department, type WardDepartment } from './departments'
import type { Institution } from './institution'
import { inventBirthDate, inventIdentityNumber, inventName, type Sex } from './people'

export interface Staff {
  /** Hospital, "_" and staff number: who the person is in chats. */
  id: string
  hospitalId: string
  staffNumber: string
  name: string
  pinyin: string
  sex: Sex
  identity: string
  department: Department
  /** The departments whose patients the person may see, the own one first. */
  visibleDepartments: WardDepartment[]
  category: Category
  title: string
  /** '' without one. */
  post: string
  /** The medical group of a ward doctor, from 1. */
  group: number
  phone: string
  deskPhone: string
  /** '' for somebody who has never used the app, and so cannot sign in or chat. */
  userId: string
  /** The community clinic that the person works for, '' for the hospital's own staff. */
  communityId: string
  password: string
  /** The password is asked for beside the SMS code. */
  usesPassword: boolean
}

type Category = '医生' | '护士' | '医技' | '行政'

interface Position {
  category: Category
  title: string
  post: string
  group: number
}

export function createStaff({ id: hospitalId, departments, worldStart }: Institution): Staff[] {
  const random = new Random(`staff ${hospitalId}`)
  const unassignedAccounts = accounts.filter(account => account.hospitalId === hospitalId)
  const wardDepartments = departments.filter(hasWard)
  let lastStaffNumber = 1000
  return departments.flatMap(department =>
    positionsOf(department).map(position => createPerson(department, position))
  )

  function createPerson(department: Department, position: Position): Staff {
    const account = takeAccount(department, position)
    const sex = account?.sex ?? (random.chance(position.category === '护士' ? 0.05 : 0.5) ? '男' : '女')
    const birth = inventBirthDate(
      random,
      position.post ? random.integer(44, 58) : random.integer(24, 43),
      worldStart
    )
    const name = account?.name ?? inventName(random, sex, birth)
    lastStaffNumber++
    return {
      ...position,
      id: `${hospitalId}_${lastStaffNumber}`,
      hospitalId,
      staffNumber: String(lastStaffNumber),
      name,
      pinyin: pinyinInitials(name),
      sex,
      identity: inventIdentityNumber(random, sex, birth),
      department,
      visibleDepartments: findVisibleDepartments(department, position, wardDepartments),
      phone: account?.phone ?? `160${hospitalId.slice(0, 4)}${lastStaffNumber}`,
      deskPhone: `66${random.digits(6)}`,
      userId: account || random.chance(0.8) ? `U${hospitalId}${lastStaffNumber}` : '',
      communityId: account?.communityId ?? '',
      password: account?.password ?? '123456',
      usesPassword: !!account?.password
    }
  }

  function takeAccount(department: Department, { title, post }: Position) {
    const index = unassignedAccounts.findIndex(
      account =>
        account.department === department.name && account.title === title && (account.post ?? '') === post
    )
    return index < 0 ? undefined : unassignedAccounts.splice(index, 1)[0]
  }
}

/** Doctors stand in for each other in the next ward of their field, and all look after patients in rehabilitation. */
function findVisibleDepartments(
  department: Department,
  { category }: Position,
  wardDepartments: WardDepartment[]
) {
  if (category === '行政') return department.kind === 'direction' ? wardDepartments : []
  const ownDepartments = wardDepartments.filter(candidate => candidate === department)
  if (category !== '医生') return ownDepartments
  const departmentsInField = wardDepartments.filter(
    candidate => candidate.id.slice(0, 4) === department.id.slice(0, 4)
  )
  const nextDepartment =
    departmentsInField[(departmentsInField.indexOf(ownDepartments[0]) + 1) % departmentsInField.length]
  const rehabilitationDepartments = wardDepartments.filter(candidate => candidate.name === '康复医学科')
  return [
    ...new Set([
      ...ownDepartments,
      ...(ownDepartments.length ? [nextDepartment] : []),
      ...rehabilitationDepartments
    ])
  ]
}

/** Title and post of everybody in a department, by the kind of department. */
const positionTexts: Record<Department['kind'], Partial<Record<Category, string>>> = {
  ward: {
    医生: '主任医师/科主任 副主任医师/副主任 主治医师 主治医师 住院医师 住院医师 住院医师',
    护士: '主管护师/护士长 护师 护师 护士 护士'
  },
  clinic: { 医生: '主任医师/科主任 副主任医师 主治医师 住院医师' },
  technical: { 医技: '主任技师/科主任 主管技师 技师' },
  office: { 行政: '高级经济师/主任 经济师/副主任 科员' },
  direction: { 行政: '主任医师/院长 主任医师/副院长 主任护师/副院长 科员' }
}

function positionsOf(department: Department): Position[] {
  return Object.entries(positionTexts[department.kind]).flatMap(([category, joinedPositions]) =>
    joinedPositions.split(' ').map((text, index) => {
      const [title, post = ''] = text.split('/')
      return { category: category as Category, title, post, group: (index % 2) + 1 }
    })
  )
}
