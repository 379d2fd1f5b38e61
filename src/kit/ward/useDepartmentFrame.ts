import { nextTick } from 'vue'
import { usePage } from '@/shell/page'
import type { Header } from '../header/header'
import type { Department, DepartmentChoice } from '../pickers/departments'

interface DepartmentFrame {
  name: string
  pageParam?: (department: Department) => unknown
  /** Tells the frame of its department, if it was open already. */
  announce?: (department: Department) => void
}

/** The frame of a list that needs a department: it is open only while the chosen campus has one. */
export function useDepartmentFrame(header: Header, choice: DepartmentChoice, frame: DepartmentFrame) {
  const page = usePage()
  async function load() {
    const loading = choice.load()
    // Nobody may take the rows of one campus for those of the next.
    if (!choice.chosen.value) page.closeFrame(frame.name)
    const department = await loading
    if (!department) return page.closeFrame(frame.name)
    // The frame begins below all that the window draws.
    await nextTick()
    header.openFrame({ name: frame.name, pageParam: frame.pageParam?.(department) })
    frame.announce?.(department)
  }
  return load
}
