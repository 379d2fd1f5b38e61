/** What a doctor offers to patients, each with its field in the profile, the field that saves it and its event. */
export const doctorOffers = [
  {
    label: '在线问诊',
    icon: 'icon-video',
    field: 'ZaiXianWZ',
    saveField: 'ZaiXianWZBZ',
    event: 'changeZaiXianWZBZ'
  },
  {
    label: '图文咨询',
    icon: 'icon-picture',
    field: 'TuWenZX',
    saveField: 'TuWenZXBZ',
    event: 'changeTuWenZXBZ'
  },
  {
    label: '复诊配药',
    icon: 'icon-medicine',
    field: 'FuZhenPY',
    saveField: 'FuZhenPYBZ',
    event: 'changeFuZhenPYBZ'
  },
  {
    label: '加号申请',
    icon: 'icon-user-add',
    field: 'JiaHaoSQ',
    saveField: 'JiaHaoSQBZ',
    event: 'changeJiaHaoSQBZ'
  }
] as const
