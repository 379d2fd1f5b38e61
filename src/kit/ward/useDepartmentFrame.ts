import { nextTick } from 'vue'
import { usePage } from '@/shell/page'
import type { Header } from '../header/header'
import type { Department, DepartmentChoice } from '../pickers/departments'

interface DepartmentFrame {
  name: string
  pageParam?: (department: Department) => unknown
  /** Sends the new department to a frame that was open already. */
  sendDepartment?: (department: Department) => void
}

/** Returns a function that loads the departments. The list's frame is open only while the campus has one. */
export function useDepartmentFrame(
  header: Header,
  departmentChoice: DepartmentChoice,
  frameOptions: DepartmentFrame
) {
  const page = usePage()
  async function loadDepartmentsAndOpenFrame() {
    const departmentPromise = departmentChoice.load()
    // The previous campus's rows must not be taken for those of the new one.
    if (!departmentChoice.chosenDepartment.value) page.closeFrame(frameOptions.name)
    const department = await departmentPromise
    if (!department) return page.closeFrame(frameOptions.name)
    // The frame begins below the bars, which have to be drawn first.
    await nextTick()
    header.openFrame({ name: frameOptions.name, pageParam: frameOptions.pageParam?.(department) })
    frameOptions.sendDepartment?.(department)
  }
  return loadDepartmentsAndOpenFrame
}
