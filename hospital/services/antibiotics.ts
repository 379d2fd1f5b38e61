import { defineActions, refuse } from '../service'
import { refusalReasons } from '../world/antibiotics/data/treatments'
import { hasTwoApprovalLevels, toRequestRow, antibioticRequestsFor } from '../world/antibiotics/requests'

export default defineActions({
  'API_BingRenYW.svc': {
    GetKangShengSSPList: (_, { institution, user }) =>
      antibioticRequestsFor(institution, user).map(request => toRequestRow(request, institution)),

    GetKangShengSSPJJYYList: () => refusalReasons,

    UpdateKangShengSSP(params, { institution, user, now }) {
      const [id, state, opinion] = hasTwoApprovalLevels(institution)
        ? [params.kangShengSSPID, params.zhuangTai, params.keShiZJYJ]
        : [params.ShenQingDID, params.ShenQingTZ, params.HuiZhenJY]
      const request =
        antibioticRequestsFor(institution, user).find(one => one.id === id) ?? refuse('申请单不存在')
      if (request.decisions[request.approvalLevel]) return refuse('该申请已审批')
      request.decisions[request.approvalLevel] = {
        isPassed: state === '1',
        approver: user,
        time: now,
        opinion
      }
    }
  }
})
