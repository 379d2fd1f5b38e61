import type { CustomModule } from '../../../src/script/rows/home'
import type { Context } from '../../service'
import { drawLogo } from '../reference/pictures'

/** Name, kind of address and address. The last module is not in use yet. */
const moduleRows = [
  ['病区动态', '1', 'BingQuDTContainer'],
  ['今日动态', '1', 'JinRiDT_win'],
  ['运营简报', '2', 'service/API_DingZhi.svc/GetYunYingJB'],
  ['今日挂号', '3', 'outside/Bi/GuaHao.html'],
  ['入出院', '3', 'outside/Bi/RuChuYuan.html'],
  ['绩效考核', '3', 'outside/Bi/JiXiao.html']
]

export const customModulesOf = (context: Context): CustomModule[] =>
  moduleRows.map(([MoKuaiMC, FangWenFS, path], index) => ({
    MoKuaiMC,
    MoKuaiTP: drawLogo(context, index, MoKuaiMC),
    MoKuaiDZ: FangWenFS === '1' ? path : context.addressOf(path),
    QiYongBZ: index < moduleRows.length - 1 ? '1' : '0',
    FangWenFS
  }))
