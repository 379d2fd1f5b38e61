export const theatres = [
  ...Array.from({ length: 8 }, (_, index) => ({ code: `0${index + 1}`, name: `${index + 1}号手术间` })),
  { code: '21', name: '导管室' },
  { code: '22', name: '内镜中心' }
]

/** Theatres by department. All others use the eighth. */
export const theatreCodeByDepartment: Record<string, string> = {
  普外科: '01',
  骨科: '02',
  神经外科: '03',
  泌尿外科: '04',
  胸外科: '05',
  妇科: '06',
  产科: '07',
  心血管内科: '21',
  消化内科: '22'
}

/** By words in the operation's name; else general anaesthesia. */
export const anaesthesiaByPattern: [RegExp, string][] = [
  [/冠状动脉|消融|起搏器|穿刺|引流|内瘘|椎间孔镜/, '局部麻醉'],
  [/剖宫产|置换|电切|内固定/, '腰硬联合麻醉'],
  [/胃镜/, '静脉麻醉']
]

/** Grades in the national assessment, also by words in the name; else the third. */
export const gradeByPattern: [RegExp, string][] = [
  [/根治|开颅|肺叶|置换|消融|颅内/, '四级'],
  [/造影|穿刺|引流|阑尾|剖宫产/, '二级']
]
