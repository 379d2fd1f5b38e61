import { shallowReactive } from 'vue'

/**
 * Icons by the class that pages and the service name them with. Those of every page stand here, all others in
 * `moreIcons.ts`, which adds them when the first one is drawn. Vite puts the drawings of @tabler/icons in place of their
 * names.
 */
export const icons = shallowReactive<Record<string, string>>({
  'icon-about': 'outline/info-circle',
  'icon-add': 'outline/plus',
  'icon-all': 'outline/apps',
  'icon-back': 'outline/chevron-left',
  'icon-calendar': 'outline/calendar',
  'icon-camera': 'outline/camera',
  'icon-check': 'outline/check',
  'icon-circle': 'filled/id-badge',
  'icon-circle1': 'outline/id-badge',
  'icon-clear': 'filled/circle-x',
  'icon-close': 'outline/x',
  'icon-collect': 'outline/heart',
  'icon-collect1': 'filled/heart',
  'icon-delete': 'outline/trash',
  'icon-down': 'outline/chevron-down',
  'icon-edit': 'outline/pencil',
  'icon-forward': 'outline/chevron-right',
  'icon-home': 'outline/home',
  'icon-home1': 'filled/home',
  'icon-message': 'outline/message-circle',
  'icon-more': 'outline/dots',
  'icon-patient': 'filled/bed',
  'icon-patient1': 'outline/bed',
  'icon-personal': 'filled/user',
  'icon-personal1': 'outline/user',
  'icon-picture': 'outline/photo',
  'icon-radio1': 'filled/circle-check',
  'icon-search': 'outline/search',
  'icon-up': 'outline/chevron-up',
  'icon-warning': 'outline/alert-triangle'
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
