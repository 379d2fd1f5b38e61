import { nextTick } from 'vue'
import { usePage } from '@/shell/page'
import type { Header } from '../header/header'
import type { Department, DepartmentChoice } from '../pickers/departments'

interface DepartmentFrame {
  name: string
  pageParam?: (department: Department) => unknown
  /** Sends the new department to a frame that was open already. */
  announce?: (department: Department) => void
}

/** Returns a function that loads the departments. The list's frame is open only while the campus has one. */
export function useDepartmentFrame(header: Header, choice: DepartmentChoice, frame: DepartmentFrame) {
  const page = usePage()
  async function load() {
    const loading = choice.load()
    // The previous campus's rows must not be taken for those of the new one.
    if (!choice.chosen.value) page.closeFrame(frame.name)
    const department = await loading
    if (!department) return page.closeFrame(frame.name)
    // The frame begins below the bars, which have to be drawn first.
    await nextTick()
    header.openFrame({ name: frame.name, pageParam: frame.pageParam?.(department) })
    frame.announce?.(department)
  }
  return load
}
