import packageFile from '../package.json'
import type { HospitalParameters } from '../src/script/rows/parameters'
import { imagingParameters } from './world/record/imaging'

/** What most hospitals have switched on. "{hospital}" stands for the address of the local hospital. */
const defaultParameters: HospitalParameters = {
  云门诊: 1,
  显示二级登录: '1',
  显示个人权限配置: '1',
  启用医生简介擅长: 1,
  启用医生工作量分析: 1,
  首页轮播图: 1,
  版本号: packageFile.version,
  会诊消息: 1,
  会话消息: 1,
  图文咨询: 1,
  危急值消息: 1,
  抗生素审批: 1,
  住院病人操作: '新增病历,发起会诊,患者备注,血糖管理病区,病历下转,病历上转,历史住院,院外转诊信息,在线帮助',
  危急值tab: '检验,检查',
  检验危急值确认: '1',
  检查危急值确认: '1',
  坐标升序: 1,
  ...imagingParameters.byReport,
  住院病人快速搜索: '1',
  住院病人按管床医生查看: '1',
  手术病人列表过滤: '日期,科室',
  启用就诊历史: 1,
  启用网络排班: 1,
  专家门诊一览表: '301',
  院长日报住院tab: '出入院人数分析,收入分析,手术情况,药占比',
  医共体: '{hospital}outside/alliance/',
  院长查询: '{hospital}outside/director/',
  院长日报增加全院: '1'
}

interface InstitutionProfile {
  name: string
  /** Numbered from 1. By default, there is one with the institution's name. */
  campuses?: string[]
  /** Parameters that differ from `defaultParameters`. */
  parameters?: HospitalParameters
}

/** The hospital without special rules, with a sample account for each role. */
export const defaultHospitalId = '0020'

/** Hospitals by code: the default one, and most of those for which the app has special rules. */
const hospitalProfiles: Record<string, InstitutionProfile> = {
  '0001': { name: '云溪市第一医院', parameters: imagingParameters.byCloud('0001') },
  '0003': { name: '云溪市安宁医院', parameters: imagingParameters.byToken('0003') },
  '0004': { name: '临湖大学附属医院' },
  '0005': {
    name: '临湖市第二医院',
    parameters: { ...imagingParameters.byToken('0005'), 医嘱默认未停: '1', 坐标升序: 0 }
  },
  '0007': {
    name: '望江县人民医院',
    parameters: { 云影像地址: '', 检验危急值确认: '0', 检查危急值确认: '0' }
  },
  '0008': { name: '望江县中医院' },
  '0009': {
    name: '桐川市人民医院',
    campuses: ['松岗院区', '桐川院区'],
    parameters: {
      通讯录启用分院区: 1,
      住院病人病历tab: '病程记录,病历文书,护理记录',
      护理记录地址: '{hospital}outside/nursing/0009?brzyid={brzyid}&bah={bah}&bqid={bqid}',
      ...imagingParameters.byTemplate('0009')
    }
  },
  '0010': { name: '桐川市人民医院北湖分院' },
  '0011': { name: '澄江医院', parameters: { OA大类: 1 } },
  '0016': { name: '澄江县医疗共同体' },
  '0020': { name: '云溪市人民医院' },
  '0103': { name: '青桐医院', parameters: { 住院病人病历tab: '病程记录,护理记录', 首页轮播图: 0 } },
  '0104': { name: '青桐康复医院' },
  '1002': { name: '麦田区人民医院' },
  '1021': { name: '麦田区中心医院' },
  '2002': { name: '松原路医院', parameters: { 诊间签名: 1 } },
  '2008': { name: '松原路妇幼保健院', parameters: { 住院人数婴儿过滤: '1' } },
  '2010': { name: '禾丰医院' },
  '2016': { name: '禾丰互联网医院' },
  '2039': { name: '远山医学中心' },
  '3020': { name: '石桥市人民医院', parameters: { 河北CAapi签名: '1', 文件浏览不可下载: 1 } },
  '5001': { name: '石桥肾病医院' },
  '5133': { name: '石桥市中医院', parameters: imagingParameters.bySignedAddress('5133') },
  '6001': { name: '白鹭湾妇产医院' },
  '6012': { name: '白鹭湾医院' },
  '7002': { name: '南坪区医院' },
  '7003': { name: '南坪中心医院', parameters: { 检验异常按照结果标志判断: 1 } },
  '8002': { name: '长堤人民医院' },
  '52230005': { name: '长堤县中医院' }
}
export const hospitalIds = Object.keys(hospitalProfiles)

/** Community clinics of the alliance. */
const communityProfiles: Record<string, InstitutionProfile> = {
  '9101': { name: '槐荫社区卫生服务中心' },
  '9102': { name: '溪口社区卫生服务中心' },
  '9103': { name: '东门街道卫生院' }
}
export const communityIds = Object.keys(communityProfiles)

export function institutionProfileOf(id: string) {
  const {
    name,
    campuses = [name],
    parameters
  } = hospitalProfiles[id] ?? communityProfiles[id] ?? { name: `医院${id}` }
  return { name, campuses, parameters: { ...defaultParameters, 系统名: `${name}信息中心`, ...parameters } }
}
