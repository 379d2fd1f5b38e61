import starOn from '@tabler/icons/filled/star.svg?raw'
import thumbUpOn from '@tabler/icons/filled/thumb-up.svg?raw'
import activityHeartbeat from '@tabler/icons/outline/activity-heartbeat.svg?raw'
import adjustments from '@tabler/icons/outline/adjustments.svg?raw'
import affiliate from '@tabler/icons/outline/affiliate.svg?raw'
import archive from '@tabler/icons/outline/archive.svg?raw'
import arrowsExchange from '@tabler/icons/outline/arrows-exchange.svg?raw'
import award from '@tabler/icons/outline/award.svg?raw'
import babyCarriage from '@tabler/icons/outline/baby-carriage.svg?raw'
import bedFlat from '@tabler/icons/outline/bed-flat.svg?raw'
import bedOff from '@tabler/icons/outline/bed-off.svg?raw'
import bell from '@tabler/icons/outline/bell.svg?raw'
import book2 from '@tabler/icons/outline/book-2.svg?raw'
import bookmarks from '@tabler/icons/outline/bookmarks.svg?raw'
import brain from '@tabler/icons/outline/brain.svg?raw'
import broadcast from '@tabler/icons/outline/broadcast.svg?raw'
import buildingCommunity from '@tabler/icons/outline/building-community.svg?raw'
import buildingHeart from '@tabler/icons/outline/building-heart.svg?raw'
import buildingHospital from '@tabler/icons/outline/building-hospital.svg?raw'
import bulb from '@tabler/icons/outline/bulb.svg?raw'
import calculator from '@tabler/icons/outline/calculator.svg?raw'
import calendarCheck from '@tabler/icons/outline/calendar-check.svg?raw'
import calendarHeart from '@tabler/icons/outline/calendar-heart.svg?raw'
import calendarStats from '@tabler/icons/outline/calendar-stats.svg?raw'
import calendarTime from '@tabler/icons/outline/calendar-time.svg?raw'
import calendarUser from '@tabler/icons/outline/calendar-user.svg?raw'
import candle from '@tabler/icons/outline/candle.svg?raw'
import certificate from '@tabler/icons/outline/certificate.svg?raw'
import chartBar from '@tabler/icons/outline/chart-bar.svg?raw'
import chartDonut from '@tabler/icons/outline/chart-donut.svg?raw'
import chartLine from '@tabler/icons/outline/chart-line.svg?raw'
import chartPie from '@tabler/icons/outline/chart-pie.svg?raw'
import checkbox from '@tabler/icons/outline/checkbox.svg?raw'
import clipboardList from '@tabler/icons/outline/clipboard-list.svg?raw'
import clock24 from '@tabler/icons/outline/clock-24.svg?raw'
import clock from '@tabler/icons/outline/clock.svg?raw'
import cloudHeart from '@tabler/icons/outline/cloud-heart.svg?raw'
import copy from '@tabler/icons/outline/copy.svg?raw'
import dashboard from '@tabler/icons/outline/dashboard.svg?raw'
import deviceDesktopAnalytics from '@tabler/icons/outline/device-desktop-analytics.svg?raw'
import deviceHeartMonitor from '@tabler/icons/outline/device-heart-monitor.svg?raw'
import deviceDesktop from '@tabler/icons/outline/device-desktop.svg?raw'
import deviceMobile from '@tabler/icons/outline/device-mobile.svg?raw'
import doorEnter from '@tabler/icons/outline/door-enter.svg?raw'
import doorExit from '@tabler/icons/outline/door-exit.svg?raw'
import door from '@tabler/icons/outline/door.svg?raw'
import download from '@tabler/icons/outline/download.svg?raw'
import droplet from '@tabler/icons/outline/droplet.svg?raw'
import emergencyBed from '@tabler/icons/outline/emergency-bed.svg?raw'
import eyeSearch from '@tabler/icons/outline/eye-search.svg?raw'
import fileAnalytics from '@tabler/icons/outline/file-analytics.svg?raw'
import fileCertificate from '@tabler/icons/outline/file-certificate.svg?raw'
import fileSearch from '@tabler/icons/outline/file-search.svg?raw'
import fileText from '@tabler/icons/outline/file-text.svg?raw'
import flag from '@tabler/icons/outline/flag.svg?raw'
import folders from '@tabler/icons/outline/folders.svg?raw'
import forms from '@tabler/icons/outline/forms.svg?raw'
import gauge from '@tabler/icons/outline/gauge.svg?raw'
import genderFemale from '@tabler/icons/outline/gender-female.svg?raw'
import genderMale from '@tabler/icons/outline/gender-male.svg?raw'
import gripVertical from '@tabler/icons/outline/grip-vertical.svg?raw'
import heartHandshake from '@tabler/icons/outline/heart-handshake.svg?raw'
import heartbeat from '@tabler/icons/outline/heartbeat.svg?raw'
import helpCircle from '@tabler/icons/outline/help-circle.svg?raw'
import hierarchy2 from '@tabler/icons/outline/hierarchy-2.svg?raw'
import history from '@tabler/icons/outline/history.svg?raw'
import homeHeart from '@tabler/icons/outline/home-heart.svg?raw'
import hospital from '@tabler/icons/outline/hospital.svg?raw'
import hourglass from '@tabler/icons/outline/hourglass.svg?raw'
import inbox from '@tabler/icons/outline/inbox.svg?raw'
import key from '@tabler/icons/outline/key.svg?raw'
import keyboard from '@tabler/icons/outline/keyboard.svg?raw'
import leaf from '@tabler/icons/outline/leaf.svg?raw'
import lifebuoy from '@tabler/icons/outline/lifebuoy.svg?raw'
import lineScan from '@tabler/icons/outline/line-scan.svg?raw'
import listCheck from '@tabler/icons/outline/list-check.svg?raw'
import listDetails from '@tabler/icons/outline/list-details.svg?raw'
import lock from '@tabler/icons/outline/lock.svg?raw'
import mail from '@tabler/icons/outline/mail.svg?raw'
import map2 from '@tabler/icons/outline/map-2.svg?raw'
import menu2 from '@tabler/icons/outline/menu-2.svg?raw'
import messages from '@tabler/icons/outline/messages.svg?raw'
import microphone from '@tabler/icons/outline/microphone.svg?raw'
import microscope from '@tabler/icons/outline/microscope.svg?raw'
import moodSmile from '@tabler/icons/outline/mood-smile.svg?raw'
import moonStars from '@tabler/icons/outline/moon-stars.svg?raw'
import news from '@tabler/icons/outline/news.svg?raw'
import notes from '@tabler/icons/outline/notes.svg?raw'
import nurse from '@tabler/icons/outline/nurse.svg?raw'
import packageImport from '@tabler/icons/outline/package-import.svg?raw'
import paperclip from '@tabler/icons/outline/paperclip.svg?raw'
import pill from '@tabler/icons/outline/pill.svg?raw'
import planeDeparture from '@tabler/icons/outline/plane-departure.svg?raw'
import qrcode from '@tabler/icons/outline/qrcode.svg?raw'
import radioactive from '@tabler/icons/outline/radioactive.svg?raw'
import refresh from '@tabler/icons/outline/refresh.svg?raw'
import reportAnalytics from '@tabler/icons/outline/report-analytics.svg?raw'
import reportMedical from '@tabler/icons/outline/report-medical.svg?raw'
import rosetteNumber4 from '@tabler/icons/outline/rosette-number-4.svg?raw'
import rubberStamp from '@tabler/icons/outline/rubber-stamp.svg?raw'
import scale from '@tabler/icons/outline/scale.svg?raw'
import scan from '@tabler/icons/outline/scan.svg?raw'
import school from '@tabler/icons/outline/school.svg?raw'
import scissors from '@tabler/icons/outline/scissors.svg?raw'
import share2 from '@tabler/icons/outline/share-2.svg?raw'
import shieldCheck from '@tabler/icons/outline/shield-check.svg?raw'
import signature from '@tabler/icons/outline/signature.svg?raw'
import slice from '@tabler/icons/outline/slice.svg?raw'
import speakerphone from '@tabler/icons/outline/speakerphone.svg?raw'
import star from '@tabler/icons/outline/star.svg?raw'
import stethoscope from '@tabler/icons/outline/stethoscope.svg?raw'
import table from '@tabler/icons/outline/table.svg?raw'
import testPipe from '@tabler/icons/outline/test-pipe.svg?raw'
import thumbUp from '@tabler/icons/outline/thumb-up.svg?raw'
import ticket from '@tabler/icons/outline/ticket.svg?raw'
import timeline from '@tabler/icons/outline/timeline.svg?raw'
import transfer from '@tabler/icons/outline/transfer.svg?raw'
import urgent from '@tabler/icons/outline/urgent.svg?raw'
import userCheck from '@tabler/icons/outline/user-check.svg?raw'
import userHeart from '@tabler/icons/outline/user-heart.svg?raw'
import userPlus from '@tabler/icons/outline/user-plus.svg?raw'
import userSearch from '@tabler/icons/outline/user-search.svg?raw'
import userShare from '@tabler/icons/outline/user-share.svg?raw'
import userStar from '@tabler/icons/outline/user-star.svg?raw'
import usersGroup from '@tabler/icons/outline/users-group.svg?raw'
import usersPlus from '@tabler/icons/outline/users-plus.svg?raw'
import users from '@tabler/icons/outline/users.svg?raw'
import vaccineBottle from '@tabler/icons/outline/vaccine-bottle.svg?raw'
import vaccine from '@tabler/icons/outline/vaccine.svg?raw'
import video from '@tabler/icons/outline/video.svg?raw'
import virusOff from '@tabler/icons/outline/virus-off.svg?raw'
import volume from '@tabler/icons/outline/volume.svg?raw'
import walk from '@tabler/icons/outline/walk.svg?raw'
import world from '@tabler/icons/outline/world.svg?raw'
import zoomQuestion from '@tabler/icons/outline/zoom-question.svg?raw'
import { icons } from './icons'

Object.assign(icons, {
  'icon-24h': clock24,
  'icon-admission': doorEnter,
  'icon-antibiotic': virusOff,
  'icon-approve': checkbox,
  'icon-archive': archive,
  'icon-attachment': paperclip,
  'icon-baby': babyCarriage,
  'icon-beds': bedFlat,
  'icon-bell': bell,
  'icon-book': book2,
  'icon-booked': calendarUser,
  'icon-brain': brain,
  'icon-broadcast': broadcast,
  'icon-building': buildingCommunity,
  'icon-calculator': calculator,
  'icon-cases': bookmarks,
  'icon-certificate': certificate,
  'icon-chart': chartBar,
  'icon-chart-line': chartLine,
  'icon-chart-pie': chartPie,
  'icon-clinic': cloudHeart,
  'icon-clock': clock,
  'icon-consult': usersGroup,
  'icon-copy': copy,
  'icon-critical': urgent,
  'icon-culture': testPipe,
  'icon-custom': adjustments,
  'icon-dashboard': dashboard,
  'icon-deceased': candle,
  'icon-department': buildingHospital,
  'icon-device': deviceDesktopAnalytics,
  'icon-discharged': doorExit,
  'icon-doctors': usersPlus,
  'icon-document': fileText,
  'icon-documents': folders,
  'icon-download': download,
  'icon-drag': gripVertical,
  'icon-droplet': droplet,
  'icon-duty': calendarTime,
  'icon-emergency': emergencyBed,
  'icon-exam': scan,
  'icon-expert': userStar,
  'icon-favourites': userHeart,
  'icon-find-patient': userSearch,
  'icon-flag': flag,
  'icon-followup': calendarHeart,
  'icon-form': forms,
  'icon-free-bed': bedOff,
  'icon-gauge': gauge,
  'icon-grade': rosetteNumber4,
  'icon-handover': heartHandshake,
  'icon-heartbeat': heartbeat,
  'icon-help': lifebuoy,
  'icon-history': history,
  'icon-hospital': hospital,
  'icon-idea': bulb,
  'icon-inbox': inbox,
  'icon-index': fileSearch,
  'icon-invite': userShare,
  'icon-key': key,
  'icon-keyboard': keyboard,
  'icon-lab': microscope,
  'icon-leaving': planeDeparture,
  'icon-list': listDetails,
  'icon-lock': lock,
  'icon-long-stay': hourglass,
  'icon-mail': mail,
  'icon-man': genderMale,
  'icon-map': map2,
  'icon-medicine': pill,
  'icon-meeting': door,
  'icon-menu': menu2,
  'icon-messages': messages,
  'icon-microphone': microphone,
  'icon-desktop': deviceDesktop,
  'icon-mobile': deviceMobile,
  'icon-monitor': deviceHeartMonitor,
  'icon-my-stays': homeHeart,
  'icon-my-visits': calendarCheck,
  'icon-news': news,
  'icon-notes': notes,
  'icon-notice': rubberStamp,
  'icon-nurse': nurse,
  'icon-official': fileCertificate,
  'icon-operation': slice,
  'icon-order': clipboardList,
  'icon-outpatient': walk,
  'icon-overview': eyeSearch,
  'icon-pulse': activityHeartbeat,
  'icon-qrcode': qrcode,
  'icon-query': zoomQuestion,
  'icon-question': helpCircle,
  'icon-quiz': listCheck,
  'icon-radiation': radioactive,
  'icon-receive': packageImport,
  'icon-record': reportMedical,
  'icon-referral': transfer,
  'icon-refresh': refresh,
  'icon-register': userCheck,
  'icon-report': fileAnalytics,
  'icon-scale': scale,
  'icon-scan': lineScan,
  'icon-school': school,
  'icon-score': award,
  'icon-share': share2,
  'icon-shield': shieldCheck,
  'icon-sign': signature,
  'icon-sleep': moonStars,
  'icon-smile': moodSmile,
  'icon-speaker': speakerphone,
  'icon-star': star,
  'icon-star1': starOn,
  'icon-statistics': reportAnalytics,
  'icon-stethoscope': stethoscope,
  'icon-surgery-list': scissors,
  'icon-table': table,
  'icon-team': users,
  'icon-thumb': thumbUp,
  'icon-thumb1': thumbUpOn,
  'icon-ticket': ticket,
  'icon-timeline': timeline,
  'icon-today': calendarStats,
  'icon-transfer': arrowsExchange,
  'icon-union': affiliate,
  'icon-user-add': userPlus,
  'icon-video': video,
  'icon-volume': volume,
  'icon-volume-chart': chartDonut,
  'icon-ward': buildingHeart,
  'icon-woman': genderFemale,
  'icon-workflow': hierarchy2,
  'icon-world': world,
  ydzj_check_report: fileAnalytics,
  ydzj_topmenu_checklists: scan,
  ydzj_topmenu_herbal_medicine: leaf,
  ydzj_topmenu_history2: history,
  ydzj_topmenu_inspection_sheet: microscope,
  ydzj_topmenu_pharmacy: pill,
  ydzj_topmenu_proprietary: vaccineBottle,
  ydzj_topmenu_readme: notes,
  ydzj_topmenu_tip: bulb,
  ydzj_topmenu_treatment_list: vaccine
})
