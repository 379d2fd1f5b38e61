import { storeChoices } from '@/kit/windows/choices'
import type { ServiceValue } from '@/script/serviceValue'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** What the user has chosen in the steps of a booking, as the hospital sent it. */
export type RegistrationChoices = Record<
  | '预约挂号_科室代码'
  | '预约挂号_科室名称'
  | '预约挂号_排班日期'
  | '预约挂号_医生代码'
  | '预约挂号_医生姓名'
  | '预约挂号_一周排班ID'
  | '预约挂号_当天排班ID'
  | '预约挂号_诊疗费'
  | '预约挂号_诊疗加收费'
  | '预约挂号_医生职称'
  | '预约挂号_挂号班次'
  | '预约挂号_挂号类别'
  | '预约挂号_挂号序号'
  | '预约挂号_就诊日期'
  | '预约挂号_就诊时间',
  ServiceValue
>

export const storedChoice = (key: keyof RegistrationChoices): string | number => storage.get(key) ?? ''

/** Stores the choices of a step and opens the next one. */
export function openNextStep(choices: Partial<RegistrationChoices>, page: string, pageParam?: object): void {
  storeChoices(choices)
  openWindow({ page, pageParam, reload: true })
}
