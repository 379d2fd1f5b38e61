import { defineActions, refuse } from '../../service'
import { copyApplicationsOf } from '../../world/office/recordCopies'

const PAGE_SIZE = 10

export default defineActions({
  'API_GongYongYW.svc': {
    GetBingLiFYSQList: ({ ShenHeBZ, DangQianYe }, { institution }) =>
      copyApplicationsOf(institution)
        .filter(({ ShenQingZT }) => Number(ShenHeBZ) === (ShenQingZT === 2 ? 0 : 1))
        .slice((DangQianYe - 1) * PAGE_SIZE, DangQianYe * PAGE_SIZE),

    SaveBingLiFYSQ(review, { institution }) {
      const application =
        copyApplicationsOf(institution).find(({ ID }) => ID === Number(review.ID)) ?? refuse('申请不存在')
      if (application.ShenQingZT !== 2) refuse('该申请已审核')
      const toCents = (yuan: unknown) => Math.round(Number(yuan) * 100)
      const amountsAddUp =
        review.TuiKuanJE >= 0 &&
        toCents(review.ShiJiJE) + toCents(review.TuiKuanJE) === toCents(application.YaJin)
      if (Number(review.ShenQingZT) === 4 && !amountsAddUp) refuse('金额有误')
      Object.assign(application, review)
    }
  }
})
