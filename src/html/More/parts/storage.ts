/** What the user can edit about themselves, as it was last saved. */
export type EditedUser = Record<'NiCheng' | 'XingBie' | 'NianLing', string>

declare module '@/shell/storage' {
  interface Stored extends EditedUser {}
}
