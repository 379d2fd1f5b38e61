const cellB1Start =
  '<td cellid="B1" dc_runtimemovefocushotkey="Tab" style="padding-left:4;padding-top:3;padding-right:4;padding-bottom:3;vertical-align:top;width:210px;word-wrap:break-word;word-break:break-all"'

/**
 * Marks the cell that one record system puts at the right edge of the phone, so that `NoteView` can place it:
 * `SafeHtml` removes all styles that place anything.
 */
export const markPinnedCell = (markup: string) =>
  markup.replace(`${cellB1Start}>`, `${cellB1Start} headers="pinned">`)
