import { analysedPosts } from '@/common/posts'
import { amountColumn, type GridColumn } from '@/core/grid'
import type { KnownRight } from '@facts/rights'
import type { DecisionQuery, DecisionRow } from './decisions.api'

export interface DecisionTable {
  title: string
  /** Of its call. */
  path: string
  /** The table's columns: fixed ones, or those that the user arranges. */
  columns: GridColumn<DecisionRow>[] | number
  /** The table can count an order's last selection alone. */
  hasLastChoice?: true
}

export interface DecisionBlock {
  title: string
  note?: string
  /** The right to see it. */
  flag: KnownRight
  /** What it is narrowed by; the period is empty. */
  defaults: () => DecisionQuery
  posts?: typeof analysedPosts.options
  tables: DecisionTable[]
}

const amounts = [
  'whole',
  'earnest',
  'rest',
  'service',
  'addOn',
  'amount',
  'refunds',
  'cardPayment',
  'orderAmount',
  'received',
  'averageAmount',
  'addOnAmount',
  'averageAddOn',
]
/** How amounts are shown, whichever list has them. */
export const amountKinds = Object.fromEntries(amounts.map((field) => [field, amountColumn]))

const figure = (field: string, title: string): GridColumn<DecisionRow> => ({
  field,
  title,
  align: 'center',
  minWidth: 110,
  sortable: true,
  ...amountKinds[field],
})
const fixedColumns = (name: GridColumn<DecisionRow>, titles: Record<string, string>) => [
  { align: 'center', minWidth: 120, ...name } as const,
  ...Object.entries(titles).map(([field, title]) => figure(field, title)),
]
/** A service may name its figures otherwise: then they are shown under its own names. */
export function columnsOf(hoped: GridColumn<DecisionRow>[], rows: readonly DecisionRow[]) {
  const [first, ...figures] = hoped
  const told = [...new Set(rows.flatMap(Object.keys))]
  const others = told.filter((field) => field !== first!.field && field !== 'clerkId')
  if (!others.length || figures.some(({ field }) => told.includes(String(field)))) return hoped
  const isNamed = told.includes(String(first!.field))
  return [...(isNamed ? [first!] : []), ...others.map((field) => figure(field, field))]
}

const person = { field: 'clerkName', title: '员工' }

const days = { startDate: '', endDate: '' }
const money = { minMoney: '', maxMoney: '' }
const ofOrders = () => ({ ...days, seryLabelId: '' as const, serviceTypeIds: [], channelIds: [] })
const ofStaff = () => ({ ...ofOrders(), clerkIds: [], clerkStatus: 0 })

const postsOf = (...names: (keyof typeof analysedPosts.codes)[]) =>
  analysedPosts.options.filter(({ value }) => analysedPosts.is(value, ...names))

export const decisionBlocks: DecisionBlock[] = [
  {
    title: '营收分析',
    flag: 'decisionAnalysis_RevenueData',
    defaults: () => ({ ...ofOrders(), ...money }),
    tables: [
      {
        title: '营收分析',
        path: 'getRevenueData',
        columns: fixedColumns(
          { field: 'serviceTypeName', title: '服务类型' },
          {
            whole: '订单全款',
            earnest: '订单定金',
            rest: '订单尾款',
            service: '服务收款',
            addOn: '加挑收款',
            amount: '收入合计',
            refunds: '退款',
            cardPayment: '会员卡扣',
          },
        ),
      },
    ],
  },
  {
    title: '会员储值分析',
    flag: 'decisionAnalysis_MemberData',
    defaults: () => ({ ...days, ...money }),
    tables: [
      {
        title: '会员储值分析',
        path: 'getMemberData',
        columns: fixedColumns(
          { field: 'name', title: '类别' },
          { flowNum: '笔数', customerNum: '会员数', amount: '金额', averageAmount: '笔均金额' },
        ),
      },
    ],
  },
  {
    title: '订单分析',
    flag: 'decisionAnalysis_OrderData',
    defaults: () => ({ ...ofOrders(), ...money, clerkIds: [] }),
    tables: [
      {
        title: '订单数据',
        path: 'v2/getOrderData',
        columns: fixedColumns(person, {
          orderNum: '订单数',
          orderAmount: '订单金额',
          received: '已收前期款',
          averageAmount: '单均金额',
        }),
      },
      {
        title: '选片数据',
        path: 'getSelectData',
        hasLastChoice: true,
        columns: fixedColumns(person, {
          roundNum: '选片单数',
          addOnNum: '加挑单数',
          addOnRate: '加挑率',
          addOnAmount: '加挑金额',
          averageAddOn: '单均加挑',
        }),
      },
    ],
  },
  {
    title: '拍摄分析',
    flag: 'decisionAnalysis_PhotoAnalyzeData',
    defaults: () => ({ ...ofStaff(), type: undefined }),
    posts: postsOf('photographer', 'dresser', 'guidance', 'photoAssistant', 'dresserAssistant', 'guidanceAssistant'),
    tables: [{ title: '拍摄分析', path: 'v2/getPhotoAnalyzeData', columns: 94 }],
  },
  {
    title: '选片分析',
    flag: 'decisionAnalysis_SelectAnalyzeData',
    defaults: () => ({ ...ofStaff(), ...money, type: analysedPosts.codes.selector }),
    posts: analysedPosts.options,
    tables: [{ title: '选片分析', path: 'getSelectAnalyzeData', columns: 95 }],
  },
  {
    title: '前期销售分析',
    flag: 'decisionAnalysis_BeforeOrderData',
    defaults: () => ({ ...ofStaff(), ...money, type: '' }),
    posts: analysedPosts.options,
    tables: [{ title: '前期销售分析', path: 'getBeforeOrderData', columns: 93 }],
  },
  {
    title: '数码数据分析',
    note: '（依据完成时间统计）',
    flag: 'decisionAnalysis_DesignedData',
    defaults: () => ({ ...ofStaff(), checkType: 0 }),
    tables: [{ title: '数码数据分析', path: 'getDesignedData', columns: 91 }],
  },
  {
    title: '发件取件分析',
    flag: 'decisionAnalysis_PickUpData',
    defaults: () => ({ ...ofStaff(), type: analysedPosts.codes.sender, timeType: 1 }),
    posts: postsOf('sender', 'handOver'),
    tables: [{ title: '发件取件分析', path: 'getPickUpData', columns: 92 }],
  },
]
