import type { FormRules } from 'element-plus'
import { activityKinds } from '@/common/activities'
import { required, validateMoney, validateNonNegativeInteger } from '@/core/helpers/texts'
import { oneOrMore } from '../rules'

const { groupBuy, enrolment, pictures, flashSale } = activityKinds.codes

/** At which number of people what is paid. */
export interface PriceTier {
  activityMinNum: string
  activityPrice: string
}

/** Something that is asked for at the sign-up: a text, or one of two options. */
export interface SignUpField {
  /** 0 a text, 1 a choice. */
  columnType: number
  columnName: string
  labelName: string
  optionOne?: string
  optionTwo?: string
  readonly: boolean
  label?: string
  des?: string
}

export const blankOrderForm = () => ({
  id: undefined as number | undefined,
  activityType: groupBuy as number | string,
  bannerUrl: [] as string[],
  bgmType: '' as number | string,
  backgroundMusic: '',
  activityPagePrice: '',
  activityPrice: '',
  sharePrice: '',
  payPrice: '',
  astrictNum: '',
  buyNum: 0,
  goodsNum: '',
  shareRights: '',
  shareIco: '',
  shareTitle: '',
  shareText: '',
  activityStime: '',
  activityEtime: '',
  activityPageNum: '',
  activityPageBrowse: '',
  isShow: 0,
  isRedPacket: 0,
  isOtherTuan: 0,
  storeName: '',
  storeAddress: '',
  storePhone: '',
  activityRuleEntity: [{ activityMinNum: '', activityPrice: '' }] as PriceTier[],
  activityColumnEntities: [
    { columnType: 0, columnName: '姓名', labelName: '姓名', readonly: true, label: '', des: '' },
    {
      columnType: 0,
      columnName: '手机号码',
      labelName: '手机号码',
      readonly: true,
      label: '',
      des: '手机号码不可修改内容',
    },
  ] as SignUpField[],
  activityText: '',
  /** Somebody has signed up, at the fee that was asked. */
  hasOrder: undefined as boolean | undefined,
})
export type OrderForm = ReturnType<typeof blankOrderForm>

type Amount = 'activityPagePrice' | 'activityPrice' | 'payPrice' | 'sharePrice' | 'astrictNum' | 'goodsNum'

/** What each kind asks for, with its name there. */
const amounts: Record<number, Partial<Record<Amount, string>>> = {
  [groupBuy]: { activityPagePrice: '原价', activityPrice: '预付金额', sharePrice: '分享奖励' },
  [enrolment]: { payPrice: '报名金额', sharePrice: '分享奖励' },
  [pictures]: { goodsNum: '活动礼包数量' },
  [flashSale]: {
    activityPagePrice: '原价',
    activityPrice: '秒杀价',
    payPrice: '报名金额',
    sharePrice: '分享奖励',
    astrictNum: '库存总数',
  },
}
export const amountsOf = ({ activityType }: Pick<OrderForm, 'activityType'>) =>
  Object.entries(amounts[Number(activityType)] ?? {}) as [Amount, string][]
export const isCount = (field: Amount) => field === 'astrictNum' || field === 'goodsNum'

const needed = {
  activityPagePrice: '请输入原价金额',
  activityPrice: '请输入金额',
  sharePrice: '请输入分享奖励金额',
  payPrice: '请输入报名金额',
  astrictNum: '请输入库存总数',
  goodsNum: '请输入活动礼包数量',
}
const amountRule = (message: string, validator = validateMoney) => [
  required(message),
  { validator, message, trigger: 'blur' },
]
export const countRule = (message: string) => amountRule(message, validateNonNegativeInteger)

/** A field that the kind doesn't show isn't asked for. */
export const rulesOf = (form: OrderForm): FormRules => ({
  bannerUrl: oneOrMore('请添加图片'),
  ...Object.fromEntries(
    amountsOf(form).map(([field]) => [field, isCount(field) ? countRule(needed[field]) : amountRule(needed[field])]),
  ),
  ...(activityKinds.is(form.activityType, 'pictures') && { shareRights: required('请上传分享权益封面', 'change') }),
  shareIco: required('请上传分享封面', 'change'),
  shareTitle: required('请输入分享标题'),
  shareText: required('请输入分享内容'),
  activityStime: required('请选择活动起始时间', 'change'),
  activityPageNum: countRule('请输入人数'),
  activityPageBrowse: countRule('请输入浏览人数'),
  storeName: required('请输入门店名称'),
  storeAddress: required('请输入门店地址'),
  storePhone: required('请输入联系电话'),
})

export const tierFault = '阶梯价格人数必须大于0、金额不能小于预付金额'
export const isTierSound = ({ activityMinNum, activityPrice }: PriceTier, prepaid: string) =>
  Number(activityMinNum) > 0 && activityPrice !== '' && Number(activityPrice) >= Number(prepaid)

/** Why the prices of a group buy can't be saved. */
export function faultOfPrices(form: OrderForm) {
  if (!activityKinds.is(form.activityType, 'groupBuy')) return undefined
  const regular = Number(form.activityPagePrice)
  const prepaid = Number(form.activityPrice)
  if (prepaid > regular) return '原价必须大于或等于预付金额'
  if (!(regular > 0)) return '原价必须大于0'
  if (Number(form.sharePrice) >= prepaid) return '分享奖励必须小于预付金额'
  return form.activityRuleEntity.every((tier) => isTierSound(tier, form.activityPrice)) ? undefined : tierFault
}

/** What the service wants to know besides, by kind. */
export function asSent(form: OrderForm) {
  const { storeName, storeAddress: storePrive, storePhone } = form
  const isPaid = !activityKinds.is(form.activityType, 'pictures') && Number(form.payPrice) > 0
  const isFreeAtFirst = activityKinds.is(form.activityType, 'enrolment', 'pictures')
  return {
    activityType: String(form.activityType),
    activityStatus: '0',
    payType: activityKinds.is(form.activityType, 'groupBuy') ? '1' : Number(isPaid),
    ...(isFreeAtFirst && { activityPrice: '0' }),
    activityTime: [form.activityStime, form.activityEtime],
    storeInfo: { storeName, storePrive, storePhone },
    activityStoreEntities: [{ storeName, storePrive, storePhone }],
  }
}
