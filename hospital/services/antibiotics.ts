import { defineActions, refuse } from '../service'
import { refusalReasons } from '../world/antibiotics/data/treatments'
import { hasTwoLevels, requestRow, requestsFor } from '../world/antibiotics/requests'

export default defineActions({
  'API_BingRenYW.svc': {
    GetKangShengSSPList: (_, { institution, user }) =>
      requestsFor(institution, user).map(request => requestRow(request, institution)),

    GetKangShengSSPJJYYList: () => refusalReasons,

    UpdateKangShengSSP(params, { institution, user, now }) {
      const [id, state, opinion] = hasTwoLevels(institution)
        ? [params.kangShengSSPID, params.zhuangTai, params.keShiZJYJ]
        : [params.ShenQingDID, params.ShenQingTZ, params.HuiZhenJY]
      const request = requestsFor(institution, user).find(one => one.id === id) ?? refuse('申请单不存在')
      if (request.decisions[request.level]) return refuse('该申请已审批')
      request.decisions[request.level] = { isPassed: state === '1', by: user, time: now, opinion }
    }
  }
})
