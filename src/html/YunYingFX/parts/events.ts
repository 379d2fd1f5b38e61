import type { WorkloadQuery } from '@/script/rows/reports'

declare module '@/shell/events' {
  interface EventPayloads {
    updateDaXingYQSBYXL: WorkloadQuery
  }
}
