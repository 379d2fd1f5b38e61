import type { Outside } from '../outside'

/** The referral page of a hospital that has one of its own. */
const ZhuanZhenDan: Outside = () =>
  new Response('<!doctype html><meta charset="utf-8"><title>转诊单</title><h1>转诊单</h1>', {
    headers: { 'content-type': 'text/html; charset=utf-8' }
  })

export default { ZhuanZhenDan }
