const cellB1 =
  '<td cellid="B1" dc_runtimemovefocushotkey="Tab" style="padding-left:4;padding-top:3;padding-right:4;padding-bottom:3;vertical-align:top;width:210px;word-wrap:break-word;word-break:break-all"'

/**
 * One record system writes a cell that has to stand at the right edge of a phone. No style of a note may place
 * anything, so the cell gets a mark that the view knows.
 */
export const pinCell = (markup: string) => markup.replace(`${cellB1}>`, `${cellB1} headers="pinned">`)
