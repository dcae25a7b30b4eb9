import { openPlatform } from '@/common/apis'
import { codeTable, optionSource, type CodeOf, type Page, type PageRequest } from '@/core/blocks'

export const orderKinds = codeTable([
  { code: 1, text: '开通vip' },
  { code: 2, text: '续费vip' },
  { code: 3, text: '升级vip' },
])
export const orderStates = codeTable([
  { code: 0, text: '未支付', color: 'warning' },
  { code: 1, text: '已支付', color: 'success' },
])
export const orderSources = codeTable([
  { code: 0, text: '后台录入' },
  { code: 1, text: '小程序购买' },
  { code: 2, text: '会员系统购买' },
])
export const vipLevels = codeTable([
  { code: 1, text: '普通VIP' },
  { code: 2, text: '超级VIP' },
  { code: 3, text: '专享VIP' },
])
export const usualAmounts: Record<CodeOf<typeof vipLevels>, number> = { 1: 199, 2: 2980, 3: 30000 }

export interface VipOrder {
  vipName: string
  type: CodeOf<typeof orderKinds>
  status: CodeOf<typeof orderStates>
  userName: string
  account: string
  orderFrom: CodeOf<typeof orderSources>
  createTime: string
  payTime: string
}

export interface VipOrderQuery {
  account: string
  type: number | ''
  status: number | ''
  vipLevel: CodeOf<typeof vipLevels> | ''
  orderFrom: number | ''
  startDate: string
  endDate: string
}

export interface VipOrderForm {
  storeId: number | ''
  vipLevel: CodeOf<typeof vipLevels> | ''
  type: number | ''
  payTime: string
  amount: number | string
}

interface MemberStore {
  storeId: number
  storeName: string
  userId: number
  account: string
}

export const loadVipOrders = (query: VipOrderQuery & PageRequest<'list'>) =>
  openPlatform.post<Page<VipOrder, 'list'>>('university/order/list', query)

export const memberStores = optionSource(() => openPlatform.anyCode.get<MemberStore[]>('/manager/order/storeList'))

export const saveVipOrder = ({ vipLevel, type, payTime, amount }: VipOrderForm, { userId, account }: MemberStore) =>
  openPlatform.post('/manager/order/save', {
    userId,
    account,
    vipLevel,
    type,
    payTime,
    amount,
    vipName: vipLevels.text(vipLevel),
    orderFrom: '0',
  })
