/** What the user has last saved about themselves. Opening a patient may overwrite `XingBie` and `NianLing`. */
export type EditedUser = Record<'NiCheng' | 'XingBie' | 'NianLing', string>

declare module '@/shell/storage' {
  interface StoredValues extends EditedUser {}
}
