import { asCode, equals } from '@/script/serviceValue'
import type { ClinicSettings } from '@/script/rows/clinic'

const textByState: Record<string, string> = {
  '-1': '未审核',
  0: '已审核',
  1: '已证书签发',
  2: '已设置签章',
  4: '申请拒绝'
}

/** How far the doctor has come with the signature service. */
export const signatureStateText = ({ YiShengQMZT }: ClinicSettings) =>
  textByState[asCode(YiShengQMZT)] ?? '未申请'

/** Has not applied yet, or was refused. */
export const canApplyForSignature = ({ YiShengQMZT }: ClinicSettings) => equals(YiShengQMZT, '', 4)

/** Certificates by their code in `ZiGeZhengLB`. */
export const qualificationNames: Record<string, string> = {
  YS: '医师资格证',
  YJ: '药剂师资格证',
  YY: '营养师资格证',
  ZC: '助产师证',
  XL: '心理咨询师证',
  YL: '医疗技师证',
  HS: '护士资格证',
  QT: '其它'
}
