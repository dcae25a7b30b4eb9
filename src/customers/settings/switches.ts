import type { SetupColour, SetupSwitch } from '../crmSetup.api'

export interface SwitchRow {
  key: SetupSwitch
  label: string
  tip?: string
}

export const generalSwitches: SwitchRow[] = [
  { key: 'uselessNeedsRemark', label: '流失/无效客资备注必填', tip: '启用后,处理流失/无效客资必须填写备注' },
  { key: 'uselessNeedsPicture', label: '流失/无效客资图片必填', tip: '启用后,处理流失/无效客资必须上传图片' },
  { key: 'orderNeedsPackage', label: '订单时套系必选', tip: '启用后,订单套系必选' },
  { key: 'hasPurifying', label: '增加客资提纯环节', tip: '开启后，客资增加提纯环节' },
  { key: 'returnNeedsRemark', label: '门市转移邀约备注必填', tip: '开启后，门市转移邀约客资必须填写备注' },
  { key: 'returnNeedsPicture', label: '门市转移邀约图片必传', tip: '开启后，门市转移邀约客资必须上传图片' },
  { key: 'takesPhoneOnlyLeads', label: '插件授权手机号客资进入crm', tip: '开启后，crm会产生插件只授权手机号客资数据' },
  { key: 'headsFollowUp', label: '主管跟进客资', tip: '开启后，按照规则流转分配客资时主管须跟进客资' },
  { key: 'developerIsEditable', label: '编辑开发人', tip: '开启后，开发人可以被编辑' },
  { key: 'followProcess', label: '客资按流程跟进', tip: '开启后客资跟进流程不受角色限制，按门店搭建流程正常流转' },
  {
    key: 'isMobileHidden',
    label: '手机号加*隐藏',
    tip: '开启后，将根据账号设置的手机是否可见来控制对应账号显示或隐藏客资系统的手机号，且对应账号不可编辑客资',
  },
  { key: 'isSpouseUnique', label: '配偶手机号不可重复', tip: '开启后，配偶手机号也参与客资查重' },
]

export const auditSwitches: SwitchRow[] = [
  { key: 'auditsUseless', label: '客资无效审核', tip: '启用后,客资无效需要审核' },
  { key: 'auditsReservedOrders', label: '保留订单审核', tip: '启用后,保留订单需要审核' },
  { key: 'auditsPostponing', label: '客资跟进时间后延审核', tip: '启用后,客资跟进时间向后修改需要审核' },
  { key: 'auditsHighSeas', label: '移入公海审核', tip: '启用后,移入公海需要审核' },
]

/** `hasDays`: the days before a follow-up is overdue are asked for above the switches. */
export const reminderGroups: { title: string; rows: SwitchRow[]; hasDays?: true }[] = [
  {
    title: '客资分配提醒',
    rows: [
      { key: 'remindsOfUnallotted', label: '客资待分配提醒', tip: '手动分配模式,未选择员工情况下,会消息提醒组长/主管' },
    ],
  },
  { title: '客资转移接收提醒', rows: [{ key: 'remindsOfTransfers', label: '客资转移提醒' }] },
  {
    title: '成单提醒',
    rows: [
      { key: 'remindsDeveloperOfOrders', label: '成单是否提醒录入人员' },
      { key: 'remindsHeadsOfOrders', label: '成单是否提醒本流程主管' },
    ],
  },
  { title: '逾期提醒', hasDays: true, rows: [{ key: 'remindsOfOverdue', label: '客资已逾期提醒员工' }] },
  {
    title: '待审核提醒',
    rows: [
      { key: 'remindsOfAudits', label: '待审核客资是否提醒审核人员' },
      { key: 'remindsOfDecisions', label: '审核结果提醒发起审核的员工' },
    ],
  },
  { title: '备注提醒', rows: [{ key: 'remindsOfRemarks', label: '备注客资是否提醒该环节负责人' }] },
]

export const setupColours: Record<SetupColour, string> = {
  overdueColour: '逾期待跟进',
  dueTodayColour: '今日待跟进',
  sentBackColour: '审核打回',
  classAColour: 'A类客资',
  classBColour: 'B类客资',
  classCColour: 'C类客资',
  classDColour: 'D类客资',
  classEColour: 'E类客资',
  classFColour: 'F类客资',
}
