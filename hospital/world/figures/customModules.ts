import type { CustomModule } from '../../../src/script/rows/home'
import type { Context } from '../../service'
import { logoPicture } from '../reference/pictures'

/** Name, kind of address and address. The last module is not in use yet. */
const rows = [
  ['病区动态', '1', 'BingQuDTContainer'],
  ['今日动态', '1', 'JinRiDT_win'],
  ['运营简报', '2', 'service/API_DingZhi.svc/GetYunYingJB'],
  ['今日挂号', '3', 'outside/Bi/GuaHao.html'],
  ['入出院', '3', 'outside/Bi/RuChuYuan.html'],
  ['绩效考核', '3', 'outside/Bi/JiXiao.html']
]

export const customModules = (context: Context): CustomModule[] =>
  rows.map(([MoKuaiMC, FangWenFS, path], index) => ({
    MoKuaiMC,
    MoKuaiTP: logoPicture(context, index, MoKuaiMC),
    MoKuaiDZ: FangWenFS === '1' ? path : context.address(path),
    QiYongBZ: index < rows.length - 1 ? '1' : '0',
    FangWenFS
  }))
