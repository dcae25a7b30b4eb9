import { cloudStates } from '@/common/image-server'
import {
  amountFields,
  isServiceOrder,
  lookStates,
  mvStates,
  serviceKinds,
  stageState,
  stageStates,
  yesOrNo,
} from '@/common/order-lists'
import type { BookingKind } from '@/common/slots'
import { moneyText } from '@/core/helpers/numbers'
import { isPlace, type BoardRow } from './guest'

export type GuestField = keyof BoardRow

/** The column that stands first in a kind's list, whatever the user has arranged. */
export const timeColumns: Partial<Record<BookingKind, { field: GuestField; title: string }>> = {
  homeVisit: { field: 'photographerStartDate', title: '拍摄预约时间' },
  shooting: { field: 'photographerStartDate', title: '拍摄预约时间' },
  selection: { field: 'selectStartDate', title: '选片预约时间' },
  fineLook: { field: 'lookRefinerStartDate', title: '精修看版预约时间' },
  designLook: { field: 'lookDesignerStartDate', title: '设计看版预约时间' },
}

/** The same on paper, where nobody can look it up. */
export const timeColumnsOnPaper: Record<BookingKind, { field: GuestField; title: string }> = {
  ...(timeColumns as Required<typeof timeColumns>),
  pickup: { field: 'bookingPickUp', title: '预约取件时间' },
  service: { field: 'serviceBeginTime', title: '服务开始时间' },
}

const spanText = (start = '', end?: string) => (start && end ? `${start.slice(0, 16)}-${end.slice(11, 16)}` : start)
const cut = (length: number) => (value: unknown) => String(value ?? '').slice(0, length)
/** A stage that nobody has touched may come without a status. */
const state = (states: { text: (code: unknown) => string }) => (value: unknown) => states.text(value || 0)

/** Texts that the rows of free and disabled places have too. */
const slotTexts: Partial<Record<string, (row: BoardRow) => string | undefined>> = {
  photographerStartDate: (row) => row.photographerTime || spanText(row.photographerStartDate, row.photographerEndDate),
  forbiddenReason: ({ forbiddenId, forbiddenReason, forbiddenClerk, forbiddenTime }) =>
    forbiddenId ? [forbiddenReason, forbiddenClerk, forbiddenTime].filter(Boolean).join('-') : '',
}

const guestTexts: Partial<Record<string, (value: unknown, row: BoardRow) => string | undefined>> = {
  ...Object.fromEntries(amountFields.map((field) => [field, moneyText])),
  ...Object.fromEntries(Object.entries(stageStates).map(([field, states]) => [field, state(states)])),
  selectStartDate: (_, row) => row.selectTime,
  lookRefinerStartDate: (_, row) => row.lookRefinerTime || spanText(row.lookRefinerStartDate, row.lookRefinerEndDate),
  lookDesignerStartDate: (_, row) =>
    row.lookDesignerTime || spanText(row.lookDesignerStartDate, row.lookDesignerEndDate),
  lookRefinerStatus: state(lookStates),
  lookDesignerStatus: state(lookStates),
  mvStatus: state(mvStates),
  pushYunStatus: cloudStates.text,
  customerLookRefinerStatus: (value) => (Number(value) === 1 ? '顾客已看版' : '未看版'),
  customerLookDesignerStatus: (value) => (Number(value) === 1 ? '顾客看版已完成' : '未看版'),
  orderType: (value) => (isServiceOrder({ serviceType: value }) ? '服务' : serviceKinds.text(value)),
  customerBirthday: cut(10),
  spouseBirthday: cut(10),
  serviceBeginTime: cut(16),
  serviceEndTime: cut(16),
  bookingPickUp: cut(16),
  isUseSchedule: yesOrNo.text,
  isUrgent: (value) => yesOrNo.text(Number(value) === 1 ? 1 : 0),
  urgentDate: (value) => cut(10)(value) || '-',
  remark: (value, row) => (row.serviceId ? row.scheduleRemark : (value as string)) ?? '',
}

/** All that a row says which continues the order above it. */
const ofEachSpot = ['clothNum', 'scenicName', 'photographerStatus', 'arrears']

/** The text of a cell, alike in the grid, on paper and in a spreadsheet. With `kind`, its own time names the weekday. */
export function guestText(column: string, row: BoardRow, kind?: BookingKind) {
  const value = row[column as GuestField]
  const guestsOwn = () => (guestTexts[column] ? guestTexts[column](value, row) : String(value ?? ''))
  const hasValue = !isPlace(row) && (!row.isNotFirst || ofEachSpot.includes(column))
  const text = (slotTexts[column]?.(row) ?? (hasValue ? guestsOwn() : '')) || ''
  return text && row.week && kind && timeColumns[kind]?.field === column ? `${text}(${row.week})` : text
}

const { family, likeness, image } = serviceKinds.codes
/** Values that the paper leaves out, by column. */
const notOnPaper: Partial<Record<string, (string | number)[]>> = {
  orderType: [family, likeness, image],
  beginnerStatus: [stageState.running],
  refinerStatus: [stageState.running],
  designerStatus: [stageState.running],
  clothNum: [0],
}

/**
 * On paper an appointment to select is told by its start and end, like all others; lists show its own text alone. The weekday
 * has a line of its own there.
 */
export function paperText(column: string, row: BoardRow, kind: BookingKind) {
  const value = row[column as GuestField]
  if (notOnPaper[column]?.some((code) => String(code) === String(value))) return ''
  const selectTime = row.selectTime || spanText(row.selectStartDate, row.selectEndDate)
  return guestText(column, { ...row, selectTime }, kind).replace(`(${row.week})`, (week) => `\n${week}`)
}
