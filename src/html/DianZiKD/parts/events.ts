declare module '@/shell/events' {
  interface Events {
    updateGuaHaoLB: Record<string, never>
    UpdateKaiDanJYJCLB: Record<string, never>
    updateChuangWeiLB: Record<string, never>
  }
}
