import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf } from '../outsidePage'

/** The referral page of a hospital that has one of its own. */
const ZhuanZhenDan: ExternalService = request =>
  createExternalPage('转诊单', html`<p>住院流水号：${queryOf(request).brid}</p>`)

export default { ZhuanZhenDan }
