import { defineActions, refuse } from '../../service'
import { copyApplicationsOf } from '../../world/office/recordCopies'

const PAGE = 10

export default defineActions({
  'API_GongYongYW.svc': {
    GetBingLiFYSQList: ({ ShenHeBZ, DangQianYe }, { institution }) =>
      copyApplicationsOf(institution)
        .filter(({ ShenQingZT }) => Number(ShenHeBZ) === (ShenQingZT === 2 ? 0 : 1))
        .slice((DangQianYe - 1) * PAGE, DangQianYe * PAGE),

    SaveBingLiFYSQ(review, { institution }) {
      const application =
        copyApplicationsOf(institution).find(({ ID }) => ID === Number(review.ID)) ?? refuse('申请不存在')
      if (application.ShenQingZT !== 2) refuse('该申请已审核')
      const cents = (yuan: unknown) => Math.round(Number(yuan) * 100)
      const addsUp =
        review.TuiKuanJE >= 0 && cents(review.ShiJiJE) + cents(review.TuiKuanJE) === cents(application.YaJin)
      if (Number(review.ShenQingZT) === 4 && !addsUp) refuse('金额有误')
      Object.assign(application, review)
    }
  }
})
