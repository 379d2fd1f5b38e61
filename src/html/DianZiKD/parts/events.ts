declare module '@/shell/events' {
  interface EventPayloads {
    updateGuaHaoLB: Record<string, never>
    UpdateKaiDanJYJCLB: Record<string, never>
    updateChuangWeiLB: Record<string, never>
  }
}
