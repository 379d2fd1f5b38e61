import addressBook from '@tabler/icons/outline/address-book.svg?raw'
import affiliate from '@tabler/icons/outline/affiliate.svg?raw'
import alarm from '@tabler/icons/outline/alarm.svg?raw'
import alertTriangle from '@tabler/icons/outline/alert-triangle.svg?raw'
import ambulance from '@tabler/icons/outline/ambulance.svg?raw'
import apps from '@tabler/icons/outline/apps.svg?raw'
import arrowsExchange from '@tabler/icons/outline/arrows-exchange.svg?raw'
import babyCarriage from '@tabler/icons/outline/baby-carriage.svg?raw'
import barcode from '@tabler/icons/outline/barcode.svg?raw'
import bed from '@tabler/icons/outline/bed.svg?raw'
import bedOn from '@tabler/icons/filled/bed.svg?raw'
import bell from '@tabler/icons/outline/bell.svg?raw'
import bone from '@tabler/icons/outline/bone.svg?raw'
import book2 from '@tabler/icons/outline/book-2.svg?raw'
import brain from '@tabler/icons/outline/brain.svg?raw'
import buildingCommunity from '@tabler/icons/outline/building-community.svg?raw'
import buildingHospital from '@tabler/icons/outline/building-hospital.svg?raw'
import calculator from '@tabler/icons/outline/calculator.svg?raw'
import calendar from '@tabler/icons/outline/calendar.svg?raw'
import calendarHeart from '@tabler/icons/outline/calendar-heart.svg?raw'
import camera from '@tabler/icons/outline/camera.svg?raw'
import certificate from '@tabler/icons/outline/certificate.svg?raw'
import chartBar from '@tabler/icons/outline/chart-bar.svg?raw'
import chartLine from '@tabler/icons/outline/chart-line.svg?raw'
import chartPie from '@tabler/icons/outline/chart-pie.svg?raw'
import check from '@tabler/icons/outline/check.svg?raw'
import chevronDown from '@tabler/icons/outline/chevron-down.svg?raw'
import chevronLeft from '@tabler/icons/outline/chevron-left.svg?raw'
import chevronRight from '@tabler/icons/outline/chevron-right.svg?raw'
import chevronUp from '@tabler/icons/outline/chevron-up.svg?raw'
import circle from '@tabler/icons/outline/circle.svg?raw'
import circleCheckOn from '@tabler/icons/filled/circle-check.svg?raw'
import circleXOn from '@tabler/icons/filled/circle-x.svg?raw'
import clipboardList from '@tabler/icons/outline/clipboard-list.svg?raw'
import clock from '@tabler/icons/outline/clock.svg?raw'
import door from '@tabler/icons/outline/door.svg?raw'
import dots from '@tabler/icons/outline/dots.svg?raw'
import download from '@tabler/icons/outline/download.svg?raw'
import droplet from '@tabler/icons/outline/droplet.svg?raw'
import emergencyBed from '@tabler/icons/outline/emergency-bed.svg?raw'
import eye from '@tabler/icons/outline/eye.svg?raw'
import fileText from '@tabler/icons/outline/file-text.svg?raw'
import filter from '@tabler/icons/outline/filter.svg?raw'
import folder from '@tabler/icons/outline/folder.svg?raw'
import gripVertical from '@tabler/icons/outline/grip-vertical.svg?raw'
import heart from '@tabler/icons/outline/heart.svg?raw'
import heartbeat from '@tabler/icons/outline/heartbeat.svg?raw'
import heartOn from '@tabler/icons/filled/heart.svg?raw'
import hierarchy2 from '@tabler/icons/outline/hierarchy-2.svg?raw'
import history from '@tabler/icons/outline/history.svg?raw'
import home from '@tabler/icons/outline/home.svg?raw'
import homeOn from '@tabler/icons/filled/home.svg?raw'
import hospital from '@tabler/icons/outline/hospital.svg?raw'
import idBadge from '@tabler/icons/outline/id-badge.svg?raw'
import idBadgeOn from '@tabler/icons/filled/id-badge.svg?raw'
import inbox from '@tabler/icons/outline/inbox.svg?raw'
import infoCircle from '@tabler/icons/outline/info-circle.svg?raw'
import key from '@tabler/icons/outline/key.svg?raw'
import lineScan from '@tabler/icons/outline/line-scan.svg?raw'
import link from '@tabler/icons/outline/link.svg?raw'
import listCheck from '@tabler/icons/outline/list-check.svg?raw'
import lock from '@tabler/icons/outline/lock.svg?raw'
import mail from '@tabler/icons/outline/mail.svg?raw'
import menu2 from '@tabler/icons/outline/menu-2.svg?raw'
import messageCircle from '@tabler/icons/outline/message-circle.svg?raw'
import microphone from '@tabler/icons/outline/microphone.svg?raw'
import microscope from '@tabler/icons/outline/microscope.svg?raw'
import news from '@tabler/icons/outline/news.svg?raw'
import nurse from '@tabler/icons/outline/nurse.svg?raw'
import paperclip from '@tabler/icons/outline/paperclip.svg?raw'
import pencil from '@tabler/icons/outline/pencil.svg?raw'
import phone from '@tabler/icons/outline/phone.svg?raw'
import photo from '@tabler/icons/outline/photo.svg?raw'
import pill from '@tabler/icons/outline/pill.svg?raw'
import playerPause from '@tabler/icons/outline/player-pause.svg?raw'
import playerPlay from '@tabler/icons/outline/player-play.svg?raw'
import plus from '@tabler/icons/outline/plus.svg?raw'
import qrcode from '@tabler/icons/outline/qrcode.svg?raw'
import refresh from '@tabler/icons/outline/refresh.svg?raw'
import reportAnalytics from '@tabler/icons/outline/report-analytics.svg?raw'
import reportMedical from '@tabler/icons/outline/report-medical.svg?raw'
import scale from '@tabler/icons/outline/scale.svg?raw'
import scan from '@tabler/icons/outline/scan.svg?raw'
import school from '@tabler/icons/outline/school.svg?raw'
import search from '@tabler/icons/outline/search.svg?raw'
import send from '@tabler/icons/outline/send.svg?raw'
import settings from '@tabler/icons/outline/settings.svg?raw'
import share2 from '@tabler/icons/outline/share-2.svg?raw'
import shieldCheck from '@tabler/icons/outline/shield-check.svg?raw'
import signature from '@tabler/icons/outline/signature.svg?raw'
import slice from '@tabler/icons/outline/slice.svg?raw'
import star from '@tabler/icons/outline/star.svg?raw'
import starOn from '@tabler/icons/filled/star.svg?raw'
import stethoscope from '@tabler/icons/outline/stethoscope.svg?raw'
import temperature from '@tabler/icons/outline/temperature.svg?raw'
import thumbUp from '@tabler/icons/outline/thumb-up.svg?raw'
import thumbUpOn from '@tabler/icons/filled/thumb-up.svg?raw'
import transfer from '@tabler/icons/outline/transfer.svg?raw'
import trash from '@tabler/icons/outline/trash.svg?raw'
import upload from '@tabler/icons/outline/upload.svg?raw'
import user from '@tabler/icons/outline/user.svg?raw'
import userCheck from '@tabler/icons/outline/user-check.svg?raw'
import userOn from '@tabler/icons/filled/user.svg?raw'
import userPlus from '@tabler/icons/outline/user-plus.svg?raw'
import usersGroup from '@tabler/icons/outline/users-group.svg?raw'
import vaccine from '@tabler/icons/outline/vaccine.svg?raw'
import vaccineBottle from '@tabler/icons/outline/vaccine-bottle.svg?raw'
import video from '@tabler/icons/outline/video.svg?raw'
import volume from '@tabler/icons/outline/volume.svg?raw'
import world from '@tabler/icons/outline/world.svg?raw'
import x from '@tabler/icons/outline/x.svg?raw'

/** Every icon by the class that pages and the service name it with. */
export const icons: Record<string, string> = {
  'icon-about': infoCircle,
  'icon-add': plus,
  'icon-alarm': alarm,
  'icon-all': apps,
  'icon-ambulance': ambulance,
  'icon-attachment': paperclip,
  'icon-baby': babyCarriage,
  'icon-back': chevronLeft,
  'icon-barcode': barcode,
  'icon-bell': bell,
  'icon-bone': bone,
  'icon-book': book2,
  'icon-brain': brain,
  'icon-building': buildingCommunity,
  'icon-calculator': calculator,
  'icon-calendar': calendar,
  'icon-camera': camera,
  'icon-certificate': certificate,
  'icon-chart': chartBar,
  'icon-chart-line': chartLine,
  'icon-chart-pie': chartPie,
  'icon-check': check,
  'icon-circle': idBadgeOn,
  'icon-circle1': idBadge,
  'icon-contacts': addressBook,
  'icon-clear': circleXOn,
  'icon-clock': clock,
  'icon-close': x,
  'icon-collect': heart,
  'icon-collect1': heartOn,
  'icon-consult': usersGroup,
  'icon-delete': trash,
  'icon-department': buildingHospital,
  'icon-document': fileText,
  'icon-down': chevronDown,
  'icon-download': download,
  'icon-drag': gripVertical,
  'icon-droplet': droplet,
  'icon-edit': pencil,
  'icon-emergency': emergencyBed,
  'icon-exam': scan,
  'icon-eye': eye,
  'icon-filter': filter,
  'icon-folder': folder,
  'icon-followup': calendarHeart,
  'icon-forward': chevronRight,
  'icon-handbook': vaccineBottle,
  'icon-heartbeat': heartbeat,
  'icon-history': history,
  'icon-home': home,
  'icon-home1': homeOn,
  'icon-hospital': hospital,
  'icon-inbox': inbox,
  'icon-key': key,
  'icon-lab': microscope,
  'icon-link': link,
  'icon-lock': lock,
  'icon-mail': mail,
  'icon-medicine': pill,
  'icon-meeting': door,
  'icon-menu': menu2,
  'icon-message': messageCircle,
  'icon-microphone': microphone,
  'icon-more': dots,
  'icon-news': news,
  'icon-nurse': nurse,
  'icon-operation': slice,
  'icon-order': clipboardList,
  'icon-patient': bedOn,
  'icon-patient1': bed,
  'icon-pause': playerPause,
  'icon-personal': userOn,
  'icon-personal1': user,
  'icon-phone': phone,
  'icon-picture': photo,
  'icon-play': playerPlay,
  'icon-qrcode': qrcode,
  'icon-quiz': listCheck,
  'icon-radio': circle,
  'icon-radio1': circleCheckOn,
  'icon-record': reportMedical,
  'icon-referral': transfer,
  'icon-refresh': refresh,
  'icon-register': userCheck,
  'icon-scale': scale,
  'icon-scan': lineScan,
  'icon-school': school,
  'icon-search': search,
  'icon-send': send,
  'icon-set': settings,
  'icon-share': share2,
  'icon-shield': shieldCheck,
  'icon-sign': signature,
  'icon-star': star,
  'icon-star1': starOn,
  'icon-statistics': reportAnalytics,
  'icon-stethoscope': stethoscope,
  'icon-temperature': temperature,
  'icon-thumb': thumbUp,
  'icon-thumb1': thumbUpOn,
  'icon-transfer': arrowsExchange,
  'icon-union': affiliate,
  'icon-up': chevronUp,
  'icon-upload': upload,
  'icon-user-add': userPlus,
  'icon-vaccine': vaccine,
  'icon-video': video,
  'icon-volume': volume,
  'icon-warning': alertTriangle,
  'icon-workflow': hierarchy2,
  'icon-world': world
}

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
  'icon-filter': '筛选',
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
  'icon-send': '发送',
  'icon-set': '设置',
  'icon-share': '分享',
  'icon-thumb': '点赞',
  'icon-thumb1': '取消点赞',
  'icon-up': '收起',
  'icon-upload': '上传',
  'icon-user-add': '添加成员'
}
