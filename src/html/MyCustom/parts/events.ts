import type { CampusChoice } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { ServiceValue } from '@/script/serviceValue'
import type { MeetingRoom } from '@/script/rows/meetings'
import type { InboxStatus } from '@/script/rows/workflow'

interface ChosenRoom {
  HuiYiShiID: MeetingRoom['ID']
  HuiYiShiMC: MeetingRoom['MingCheng']
}

declare module '@/shell/events' {
  interface EventPayloads {
    /** `index`: the position of a workflow's field, if the date is for one. */
    changeWorkFlowDateTime: { dateTime: string; index?: number }

    // Beds
    changeYuanQu: CampusChoice
    chuangWeiSYyq: CampusChoice
    keShiCWDTyq: CampusChoice

    // Lists of patients
    '24hRuYuanBRyq': CampusChoice
    Set24hRuYuanBRNum: { num?: number }
    Search24hRuYuanBR: { keywords: string }
    mingRiCYBRyq: CampusChoice
    SetChuYuanBRNum: { num?: number }
    siWangBRyq: CampusChoice
    SetSiWangBRNum: { num?: number }
    weiZhongBRyq: CampusChoice
    SetWeiZhongBRNum: { num?: number }
    /** The department whose patients to list, once the departments of a campus have loaded. */
    weiZhongBRJJByq: Pick<Department, 'KeShiID'>
    SetWeiZhongBRJJBNum: { num?: number }
    yuYueBRyq: CampusChoice
    SetYuYueBRNum: { num?: number }
    zaiYuan30YSBRyq: CampusChoice
    SetZaiYuan30TYSBRNum: { num?: number }

    // Daily reports
    KSBaoBiaoChangeRQ: undefined
    YZBaoBiaoChangeRQ: undefined
    /** Asks the report's frame to offer its periods. */
    chooseDateRange: undefined
    clickDateRange: { typeIndex: number }
    changeYSRFXKeShi: Department
    changeYSRFXYiSheng: { YiShengID: string; YiShengMC: string }
    changeJinRiDTTime: { RiQi: string }

    // Meetings
    chooseHuiYiShi: ChosenRoom
    refreshHuiYi: undefined
    /** Asks the form of a new meeting to save. */
    addHuiYi: undefined
    addHuiYiCG: undefined
    /** Asks the form of an existing meeting to save. */
    editHuiYi: undefined
    /** A meeting was changed or deleted. */
    editHuiYiCG: undefined
    addHuiYiHuiYiShiID: ChosenRoom
    changeTimePicker: { time: string; index: 1 | 2 }

    // Workflows
    updatWorkFlowList: undefined
    updatWorkFlowCount: { Status: InboxStatus | '待审批' | '已审批'; Count?: number }
    workflowHandled: { WorkFlowID: ServiceValue }
    changeMultiSelect: { selected: string; index: number }

    // Copies of records
    refreshBingLiFYSQList: Record<string, never>
    UpdateBingLiFYSHList: { type: 0; count?: number }

    // The drug handbook and quizzes
    searchYaoPin: { key: string }
    listenYaoPinMC: { key: string }
    SetDeFenJLNum: { num?: number }
  }
}
