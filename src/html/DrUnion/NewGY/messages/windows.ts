import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewGY/MainMyMessageContainer': { title: '消息', frame: 'MainMyMessage' },
  'html/DrUnion/NewGY/XiTongTZContainer': { title: '系统通知', frame: 'NewXiTongTZ' },
  'html/DrUnion/NewGY/WeijizhiMessContainer': { title: '危急值消息', frame: 'WeijizhiMess' },
  'html/DrUnion/NewGY/MyMessageContainer': { title: '我的消息', frame: 'WeijizhiMess' },
  'html/DrUnion/NewGY/XiTongTZDetialContainer': ({ Title }) => ({ title: Title, frame: 'XiTongTZDetialXx' }),
  'html/DrUnion/NewGY/JianYanInfoContainer': ({
    patientId,
    yangBenId,
    jianYanMc,
    requesttime,
    receivetime
  }) => ({
    title: jianYanMc,
    frame: 'JianYanInfo_frm',
    url: 'html/Patient/JianYanInfo_frm',
    pageParam: { patientId, yangBenId, jianYanMc, requestTime: requesttime, receiveTime: receivetime }
  })
} satisfies Record<string, WindowDescription>
