import type { Button } from '../../../common/page'

/** By what their flags end with: the money is for the accounts too, the rest for whoever leads the store. */
export const decisionRights: Record<string, Button> = {
  RevenueData: '营收分析',
  MemberData: '会员储值分析',
  OrderData: '订单分析',
  PhotoAnalyzeData: { name: '拍摄分析', roles: [] },
  SelectAnalyzeData: { name: '选片分析', roles: [] },
  BeforeOrderData: '前期销售分析',
  DesignedData: { name: '数码数据分析', roles: [] },
  PickUpData: { name: '发件取件分析', roles: [] },
}
