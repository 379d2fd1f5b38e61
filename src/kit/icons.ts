import alertTriangle from '@tabler/icons/outline/alert-triangle.svg?raw'
import apps from '@tabler/icons/outline/apps.svg?raw'
import back from '@tabler/icons/outline/chevron-left.svg?raw'
import calendar from '@tabler/icons/outline/calendar.svg?raw'
import check from '@tabler/icons/outline/check.svg?raw'
import circle from '@tabler/icons/outline/circle.svg?raw'
import circleOn from '@tabler/icons/filled/circle-check.svg?raw'
import clear from '@tabler/icons/filled/circle-x.svg?raw'
import contacts from '@tabler/icons/outline/address-book.svg?raw'
import contactsOn from '@tabler/icons/filled/id-badge.svg?raw'
import down from '@tabler/icons/outline/chevron-down.svg?raw'
import folder from '@tabler/icons/outline/folder.svg?raw'
import forward from '@tabler/icons/outline/chevron-right.svg?raw'
import heart from '@tabler/icons/outline/heart.svg?raw'
import heartOn from '@tabler/icons/filled/heart.svg?raw'
import home from '@tabler/icons/outline/home.svg?raw'
import homeOn from '@tabler/icons/filled/home.svg?raw'
import info from '@tabler/icons/outline/info-circle.svg?raw'
import message from '@tabler/icons/outline/message-circle.svg?raw'
import more from '@tabler/icons/outline/dots.svg?raw'
import patient from '@tabler/icons/outline/bed.svg?raw'
import patientOn from '@tabler/icons/filled/bed.svg?raw'
import personal from '@tabler/icons/outline/user.svg?raw'
import personalOn from '@tabler/icons/filled/user.svg?raw'
import search from '@tabler/icons/outline/search.svg?raw'
import settings from '@tabler/icons/outline/settings.svg?raw'

/** Every icon by the class that pages and the service name it with. */
export const icons: Record<string, string> = {
  'icon-about': info,
  'icon-all': apps,
  'icon-back': back,
  'icon-calendar': calendar,
  'icon-check': check,
  'icon-circle': contacts,
  'icon-circle1': contactsOn,
  'icon-clear': clear,
  'icon-collect': heart,
  'icon-collect1': heartOn,
  'icon-down': down,
  'icon-folder': folder,
  'icon-forward': forward,
  'icon-home': home,
  'icon-home1': homeOn,
  'icon-message': message,
  'icon-more': more,
  'icon-patient': patient,
  'icon-patient1': patientOn,
  'icon-personal': personal,
  'icon-personal1': personalOn,
  'icon-radio': circle,
  'icon-radio1': circleOn,
  'icon-search': search,
  'icon-set': settings,
  'icon-warning': alertTriangle
}
