/** What the user has last saved about themselves. The row of an opened patient may replace 性别 and 年龄. */
export type EditedUser = Record<'NiCheng' | 'XingBie' | 'NianLing', string>

declare module '@/shell/storage' {
  interface Stored extends EditedUser {}
}
