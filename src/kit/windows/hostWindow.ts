import type { ExternalName } from '@/shell/events'
import type { WindowDescription } from './defineWindow'

interface HostedPage {
  /** Address of the frame's page, relative to the window's page; it names the frame as well. */
  frameName?: string
  title?: string
  subtitle?: string
  /** Text of the right button; a tap sends the event `frameName` + "Event". */
  rightTitle?: string
  /** Parameters of the frame. */
  data?: unknown
  allowEdit?: boolean
}

/** A window that shows whatever page its opener names. Saving, checking and closing are that page's work. */
export const hostWindow: WindowDescription = ({
  frameName = '',
  title,
  subtitle,
  rightTitle,
  data,
  allowEdit
}: HostedPage) => ({
  title,
  subtitle,
  frame: frameName,
  pageParam: data || {},
  allowEdit,
  right: rightTitle
    ? { text: rightTitle, click: page => page.send(`${frameName}Event` as ExternalName, { mess: '' }) }
    : undefined
})
