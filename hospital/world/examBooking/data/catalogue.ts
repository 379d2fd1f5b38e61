interface ExamItem {
  name: string
  /** Instructions for the patient. */
  note?: string
  directionsKey?: keyof typeof directions
  subParts?: string[]
}

interface ExamCategory {
  name: string
  department: string
  minutesPerExam: number
  /** Body parts in the same queue share a device. */
  queues: { device: string; place: string; parts: Record<string, ExamItem[]> }[]
}

export const directions = { side: ['左侧', '右侧', '双侧'], view: ['正位', '侧位', '正侧位'] }

const fastingNote = '检查前禁食8小时，可少量饮水。'
const bladderNote = '检查前1小时饮水500毫升，憋尿。'
const metalNote = '请去除检查部位的金属物品；孕妇请提前告知。'
const contrastNote = '检查前禁食4小时，需家属陪同；碘过敏、肾功能不全或服用二甲双胍者请提前告知。'
const magnetNote = '装有心脏起搏器、人工耳蜗者禁止检查；体内有金属植入物者请提前告知。'

export const categories: ExamCategory[] = [
  {
    name: 'CT',
    department: '10080201',
    minutesPerExam: 10,
    queues: [
      {
        device: '64排螺旋CT',
        place: '医技楼1楼 CT室',
        parts: {
          头部: [
            { name: '头颅CT平扫', note: metalNote },
            { name: '头颅CTA', note: contrastNote }
          ],
          胸部: [
            { name: '胸部CT平扫', note: metalNote },
            { name: '冠状动脉CTA', note: contrastNote }
          ],
          腹部: [
            { name: '上腹部CT平扫', note: fastingNote },
            { name: '全腹CT增强', note: contrastNote }
          ],
          脊柱: [{ name: '椎间盘CT平扫', note: metalNote, subParts: ['颈椎', '胸椎', '腰椎'] }],
          四肢: [
            { name: '膝关节CT平扫', note: metalNote, directionsKey: 'side' },
            { name: '骨三维重建', note: metalNote, subParts: ['肩', '肘', '髋', '踝'], directionsKey: 'side' }
          ]
        }
      }
    ]
  },
  {
    name: 'B超',
    department: '10080301',
    minutesPerExam: 15,
    queues: [
      {
        device: '彩超1号机',
        place: '门诊楼3楼 超声1室',
        parts: {
          腹部: [
            { name: '肝胆胰脾彩超', note: fastingNote },
            { name: '泌尿系彩超', note: bladderNote },
            { name: '腹腔积液探查' }
          ],
          浅表器官: [
            { name: '甲状腺彩超' },
            { name: '乳腺彩超', directionsKey: 'side' },
            { name: '淋巴结彩超', subParts: ['颈部', '腋窝', '腹股沟'] }
          ],
          盆腔: [
            { name: '子宫附件彩超', note: bladderNote },
            { name: '前列腺彩超', note: bladderNote }
          ]
        }
      },
      {
        device: '彩超3号机',
        place: '门诊楼3楼 心血管超声室',
        parts: {
          心脏: [{ name: '心脏彩超' }, { name: '左心功能测定' }],
          血管: [
            { name: '颈动脉彩超' },
            { name: '下肢血管彩超', subParts: ['动脉', '静脉'], directionsKey: 'side' }
          ]
        }
      }
    ]
  },
  {
    name: '磁共振',
    department: '10080201',
    minutesPerExam: 20,
    queues: [
      {
        device: '3.0T磁共振',
        place: '医技楼1楼 磁共振室',
        parts: {
          头部: [
            { name: '头颅MR平扫', note: magnetNote },
            { name: '头颅MRA', note: magnetNote }
          ],
          脊柱: [{ name: '脊柱MR平扫', note: magnetNote, subParts: ['颈椎', '胸椎', '腰椎'] }],
          关节: [{ name: '膝关节MR平扫', note: magnetNote, directionsKey: 'side' }]
        }
      }
    ]
  },
  {
    name: 'DR',
    department: '10080201',
    minutesPerExam: 5,
    queues: [
      {
        device: 'DR摄片机',
        place: '医技楼1楼 摄片室',
        parts: {
          胸部: [{ name: '胸部DR', note: metalNote, directionsKey: 'view' }],
          脊柱: [
            { name: '颈椎DR', note: metalNote, directionsKey: 'view' },
            { name: '腰椎DR', note: metalNote, directionsKey: 'view' }
          ]
        }
      }
    ]
  },
  {
    name: '心电图',
    department: '10010101',
    minutesPerExam: 10,
    queues: [
      {
        device: '心电图机',
        place: '门诊楼2楼 心电图室',
        parts: {
          心脏: [
            { name: '常规心电图' },
            { name: '24小时动态心电图', note: '佩戴期间请勿洗澡，次日同一时间归还记录仪。' }
          ]
        }
      }
    ]
  }
]
