import { moneyText } from '@/core/helpers/numbers'
import type { Customer } from '../../customer'
import { roles, type Role } from './merge'

type TextField =
  | 'name'
  | 'wechatNumber'
  | 'address'
  | 'spouseName'
  | 'spousePhone'
  | 'promoterName'
  | 'promoterPhone'
  | 'promoterWeixin'
  | 'promoterRemark'
type DayField = 'birthday' | 'spouseBirthday' | 'expectedDay'

/** A line of the comparison: what it shows of a record, and how the result is edited in it, if at all. */
export interface MergeLine {
  title: string
  /** Shown as it stands. */
  field?: keyof Customer
  text: (customer: Customer) => unknown
  input?: TextField
  day?: DayField
  role?: Role
  control?: 'status' | 'channel' | 'region' | 'wedding' | 'budget' | 'site'
}

const isYes = (flag: unknown) => Number(flag) === 1

const shown = (title: string, field: keyof Customer) => ({
  title,
  field,
  text: (customer: Customer): unknown => customer[field],
})
const typed = (title: string, input: TextField) => ({ ...shown(title, input), input })
const dated = (title: string, day: DayField) => ({ ...shown(title, day), day })

export const mergeLines: MergeLine[] = [
  typed('客户姓名', 'name'),
  shown('电话', 'mobile'),
  typed('微信', 'wechatNumber'),
  { ...shown('状态', 'secondStatusName'), control: 'status' },
  { ...shown('客户渠道', 'channelName'), control: 'channel' },
  ...roles.map((role) => ({ ...shown(role.title, role.name), role })),
  shown('录入时间', 'createTime'),
  shown('拍摄类型', 'shotTypeName'),
  shown('意向等级', 'intentionDegreeDescribe'),
  { title: '预算', text: ({ budget }) => (budget ? moneyText(budget) : ''), control: 'budget' },
  shown('预计成交', 'predictTransactionTime'),
  { ...shown('预约门店', 'siteName'), control: 'site' },
  dated('生日', 'birthday'),
  {
    title: '地区',
    text: ({ provinceName, cityName, countryName }) => [provinceName, cityName, countryName].filter(Boolean).join(' '),
    control: 'region',
  },
  typed('地址', 'address'),
  {
    title: '婚期',
    text: ({ marryDate, marryDateLunar }) =>
      [marryDate, marryDate && isYes(marryDateLunar) && '阴历'].filter(Boolean).join(' '),
    control: 'wedding',
  },
  dated('预产期', 'expectedDay'),
  typed('配偶姓名', 'spouseName'),
  typed('配偶电话', 'spousePhone'),
  dated('配偶生日', 'spouseBirthday'),
  typed('介绍人', 'promoterName'),
  typed('介绍人电话', 'promoterPhone'),
  typed('介绍人微信', 'promoterWeixin'),
  typed('介绍人备注', 'promoterRemark'),
]

/** What the fields of the result are called, for who is told of colleagues' changes. */
export const mergeLabels = Object.fromEntries(
  mergeLines.flatMap(({ field, control, title }) => {
    const name = field ?? control
    return name ? [[name, title]] : []
  }),
)
