import type { WorkloadQuery } from '@/script/rows/reports'

declare module '@/shell/events' {
  interface Events {
    updateDaXingYQSBYXL: WorkloadQuery
  }
}
