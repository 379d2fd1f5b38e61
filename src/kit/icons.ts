import { shallowReactive } from 'vue'
import bedOn from '@tabler/icons/filled/bed.svg?raw'
import circleCheckOn from '@tabler/icons/filled/circle-check.svg?raw'
import circleXOn from '@tabler/icons/filled/circle-x.svg?raw'
import heartOn from '@tabler/icons/filled/heart.svg?raw'
import homeOn from '@tabler/icons/filled/home.svg?raw'
import idBadgeOn from '@tabler/icons/filled/id-badge.svg?raw'
import userOn from '@tabler/icons/filled/user.svg?raw'
import alertTriangle from '@tabler/icons/outline/alert-triangle.svg?raw'
import apps from '@tabler/icons/outline/apps.svg?raw'
import bed from '@tabler/icons/outline/bed.svg?raw'
import calendar from '@tabler/icons/outline/calendar.svg?raw'
import camera from '@tabler/icons/outline/camera.svg?raw'
import check from '@tabler/icons/outline/check.svg?raw'
import chevronDown from '@tabler/icons/outline/chevron-down.svg?raw'
import chevronLeft from '@tabler/icons/outline/chevron-left.svg?raw'
import chevronRight from '@tabler/icons/outline/chevron-right.svg?raw'
import chevronUp from '@tabler/icons/outline/chevron-up.svg?raw'
import circle from '@tabler/icons/outline/circle.svg?raw'
import dots from '@tabler/icons/outline/dots.svg?raw'
import folder from '@tabler/icons/outline/folder.svg?raw'
import heart from '@tabler/icons/outline/heart.svg?raw'
import home from '@tabler/icons/outline/home.svg?raw'
import idBadge from '@tabler/icons/outline/id-badge.svg?raw'
import infoCircle from '@tabler/icons/outline/info-circle.svg?raw'
import messageCircle from '@tabler/icons/outline/message-circle.svg?raw'
import pencil from '@tabler/icons/outline/pencil.svg?raw'
import phone from '@tabler/icons/outline/phone.svg?raw'
import photo from '@tabler/icons/outline/photo.svg?raw'
import plus from '@tabler/icons/outline/plus.svg?raw'
import search from '@tabler/icons/outline/search.svg?raw'
import settings from '@tabler/icons/outline/settings.svg?raw'
import trash from '@tabler/icons/outline/trash.svg?raw'
import user from '@tabler/icons/outline/user.svg?raw'
import x from '@tabler/icons/outline/x.svg?raw'

/**
 * Icons by the class that pages and the service name them with. Those of every page stand here, all others in
 * `moreIcons.ts`, which adds them when the first one is drawn.
 */
export const icons = shallowReactive<Record<string, string>>({
  'icon-about': infoCircle,
  'icon-add': plus,
  'icon-all': apps,
  'icon-back': chevronLeft,
  'icon-calendar': calendar,
  'icon-camera': camera,
  'icon-check': check,
  'icon-circle': idBadgeOn,
  'icon-circle1': idBadge,
  'icon-clear': circleXOn,
  'icon-close': x,
  'icon-collect': heart,
  'icon-collect1': heartOn,
  'icon-delete': trash,
  'icon-down': chevronDown,
  'icon-edit': pencil,
  'icon-folder': folder,
  'icon-forward': chevronRight,
  'icon-home': home,
  'icon-home1': homeOn,
  'icon-message': messageCircle,
  'icon-more': dots,
  'icon-patient': bedOn,
  'icon-patient1': bed,
  'icon-personal': userOn,
  'icon-personal1': user,
  'icon-phone': phone,
  'icon-picture': photo,
  'icon-radio': circle,
  'icon-radio1': circleCheckOn,
  'icon-search': search,
  'icon-set': settings,
  'icon-up': chevronUp,
  'icon-warning': alertTriangle
})

/** What a button says that shows nothing but its icon. */
export const iconLabels: Record<string, string> = {
  'icon-add': '新增',
  'icon-all': '全部',
  'icon-attachment': '附件',
  'icon-bell': '提醒',
  'icon-calendar': '日期',
  'icon-camera': '拍照',
  'icon-check': '确定',
  'icon-clear': '清除',
  'icon-close': '关闭',
  'icon-collect': '收藏',
  'icon-collect1': '取消收藏',
  'icon-delete': '删除',
  'icon-down': '展开',
  'icon-download': '下载',
  'icon-edit': '编辑',
  'icon-history': '历史',
  'icon-mail': '邮件',
  'icon-menu': '菜单',
  'icon-message': '消息',
  'icon-microphone': '语音输入',
  'icon-more': '更多',
  'icon-phone': '拨打电话',
  'icon-picture': '图片',
  'icon-qrcode': '二维码',
  'icon-refresh': '刷新',
  'icon-scan': '扫一扫',
  'icon-search': '搜索',
  'icon-set': '设置',
  'icon-share': '分享',
  'icon-star': '关注',
  'icon-star1': '取消关注',
  'icon-thumb': '点赞',
  'icon-thumb1': '取消点赞',
  'icon-up': '收起',
  'icon-user-add': '添加成员'
}
