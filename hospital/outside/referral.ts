import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf } from '../outsidePage'

/** The referral page of a hospital that has one of its own. */
const ZhuanZhenDan: OutsideService = request =>
  outsidePage('转诊单', html`<p>住院流水号：${queryOf(request).brid}</p>`)

export default { ZhuanZhenDan }
