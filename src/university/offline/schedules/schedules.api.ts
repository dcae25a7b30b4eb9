import { openPlatform } from '@/common/apis'
import { codeTable, withoutPageSize, type Page, type PageRequest } from '@/core/blocks'
import { formatDate, momentPattern, type DateValue } from '@/core/helpers/dates'
import { mapData } from '@/core/request'
import * as codes from '@facts/university'

type Id = number | ''
type Amount = number | ''

export const scheduleStates = codeTable(codes.scheduleStates, {
  running: { text: '正在进行', color: 'success' },
  closed: { text: '封团', color: 'info' },
  refunding: { text: '系统准备退款', color: 'warning' },
  refunded: { text: '系统退款结束', color: 'info' },
  full: { text: '爆满', color: 'danger' },
})
export const shelfStates = codeTable({
  onShelf: { code: 1, text: '已上架' },
  offShelf: { code: 0, text: '已下架' },
})
export const yesNo = codeTable({
  yes: { code: '1', text: '是' },
  no: { code: '0', text: '否' },
})

/** The list has other names for the fields of a schedule. */
interface SentRow {
  id: number
  courseId: number
  courseName: string
  city: string
  apply_start_time: DateValue | null
  apply_end_time: DateValue | null
  class_start_time: DateValue | null
  class_end_time: DateValue | null
  group_num: string | number
  apply_money: number
  status: number
  total_num: number
  apply_num: number
  open_condition: number
  is_grounding: number
  browse_record: number
  sort: number
}

const momentOf = (date: DateValue | null | undefined) => formatDate(date, momentPattern)

const rowOf = (sent: SentRow) => ({
  id: sent.id,
  courseId: sent.courseId,
  courseName: sent.courseName,
  cityName: sent.city,
  applyStartTime: momentOf(sent.apply_start_time),
  applyEndTime: momentOf(sent.apply_end_time),
  classStartTime: momentOf(sent.class_start_time),
  classEndTime: momentOf(sent.class_end_time),
  groupNum: sent.group_num,
  applyMoney: sent.apply_money,
  status: sent.status,
  totalNum: sent.total_num,
  /** Places that are booked. */
  applyNum: sent.apply_num,
  openCondition: sent.open_condition,
  isGrounding: sent.is_grounding,
  browseRecord: sent.browse_record,
  sort: sent.sort,
})
export type ScheduleRow = ReturnType<typeof rowOf>

interface BargainingRules {
  minMoney: Amount
  maxMoney: Amount
  startTime: string | null
  endTime: string | null
  courseMinMoney: Amount
}

interface Schedule {
  id: Id
  courseId: Id
  city: Id
  courseCost: Amount
  applyMoney: Amount
  applyMoneyDepict: string
  lowerPrice: Amount
  lowerPriceDepict: string
  totalNum: Amount
  /** The share of the places that opens the group. */
  openCondition: Amount
  /** -1: the cost by head less the prepayment, 0: nothing, else the amount. */
  tailType: Amount
  hotelName: string
  coordinate: string
  signScope: Amount
  applyStartTime: string
  applyEndTime: string
  classStartTime: string
  classEndTime: string
  onlineUrl: string
  learningMaterials: string
  batchNo: string
}

interface SentSchedule extends Schedule {
  isCoupon: string | number | null
  isBargain?: string | number | null
  isSafflower: string | number | null
  courseBargainingRules: BargainingRules | null
  sorvaneAboutLabelList: { labelId: number }[] | null
}

export interface ScheduleForm extends Schedule {
  isCoupon: string
  isBargain: string
  isSafflower: string
  courseBargainingRules: BargainingRules
  labelIds: number[]
}

export const noBargaining = (): BargainingRules => ({
  minMoney: '',
  maxMoney: '',
  startTime: '',
  endTime: '',
  courseMinMoney: '',
})

function formOf({ sorvaneAboutLabelList, ...sent }: SentSchedule): ScheduleForm {
  const rules = { ...noBargaining(), ...sent.courseBargainingRules }
  return {
    ...sent,
    isCoupon: String(sent.isCoupon ?? ''),
    isBargain: String(sent.isBargain ?? 0),
    isSafflower: String(sent.isSafflower ?? ''),
    courseBargainingRules: { ...rules, startTime: momentOf(rules.startTime), endTime: momentOf(rules.endTime) },
    applyStartTime: momentOf(sent.applyStartTime),
    applyEndTime: momentOf(sent.applyEndTime),
    classStartTime: momentOf(sent.classStartTime),
    classEndTime: momentOf(sent.classEndTime),
    labelIds: (sorvaneAboutLabelList ?? []).map(({ labelId }) => labelId),
  }
}

export interface ScheduleQuery {
  courseId: Id
}
export const loadSchedules = async (query: ScheduleQuery & PageRequest) =>
  mapData(await openPlatform.post<Page<SentRow>>('/studio/course/schedule/lists', withoutPageSize(query)), (page) => ({
    ...page,
    content: page.content.map(rowOf),
  }))
export const loadSchedule = async (id: number) =>
  mapData(
    await openPlatform.get<SentSchedule>(`/studio/course/schedule/findById/${id}`, undefined, {
      fields: { city: 'number' },
    }),
    (sent) => sent && formOf(sent), // none for a schedule that is gone
  )

export function saveSchedule({ labelIds, ...form }: ScheduleForm) {
  const isBargaining = yesNo.is(form.isBargain, 'yes')
  return openPlatform.post('/studio/course/schedule/save', {
    ...form,
    courseBargainingRules: {
      ...form.courseBargainingRules,
      ...(!isBargaining && { startTime: null, endTime: null }),
    },
    sorvaneAboutLabelList: labelIds.map((labelId) => ({ labelId })),
  })
}
export const deleteSchedule = (id: number) => openPlatform.post(`/studio/course/schedule/del/${id}`)
export const shelveSchedule = (id: number, isGrounding: 0 | 1) =>
  openPlatform.post(`/studio/course/schedule/update/${id}/${isGrounding}`)
export const markFull = (id: number) => openPlatform.post(`/studio/course/schedule/baoman/${id}`)
export const moveSchedule = (id: number, way: 'up' | 'down') =>
  openPlatform.post('/studio/course/move', { type: way === 'up' ? 1 : 0, id })

export const loadCities = () =>
  openPlatform.get<{ id: number; cityName: string }[]>('/studio/course/city/list?status=1')

export interface InviteCode {
  id: number
  batch_no: string
  batch_name: string
  code: string
  code_url: string
  start_time: string
  end_time: string
  tips: string
  is_use: string
}
export const loadInviteCodes = (query: { scheduleId: number } & PageRequest) =>
  openPlatform.post<Page<InviteCode>>('/studio/course/inviteCode/list', withoutPageSize(query))
