import { isDenied } from '@/core/session'
import { dictTypes } from '../../choices'
import { isOn, type CrmSetup, type SetupSwitch } from '../../crmSetup.api'
import type { Customer, PendingAudit } from '../../customer'

export interface Outcome {
  label: string
  /** The fields that it shows. */
  asks: ('followTime' | 'appointment' | 'useless' | 'undecided')[]
  /** The store's switches that make a remark or a picture a must. */
  remarkSwitch?: SetupSwitch
  pictureSwitch?: SetupSwitch
}

const follow: Outcome = { label: '继续跟进', asks: ['followTime'] }
const book: Outcome = { label: '预约到店', asks: ['appointment', 'followTime'] }
const useless: Outcome = {
  label: '标记无用',
  asks: ['useless'],
  remarkSwitch: 'uselessNeedsRemark',
  pictureSwitch: 'uselessNeedsPicture',
}
const onward = (label: string): Outcome => ({ label, asks: ['followTime'] })
const back: Outcome = { ...onward('转回邀约'), remarkSwitch: 'returnNeedsRemark', pictureSwitch: 'returnNeedsPicture' }

interface StepKind {
  title: string
  /** With their `operationType`, in the order in which they are offered. */
  outcomes: [string, Outcome][]
  /** The customer may come to the store in it. */
  hasVisit?: true
}

const inStore = (title: string, ...more: [string, Outcome][]): StepKind => ({
  title,
  hasVisit: true,
  outcomes: [
    ['1', follow],
    ['2', book],
    ['4', { label: '到店未定', asks: ['undecided', 'followTime'] }],
    ['6', { label: '保留订单', asks: [] }],
    ...more,
    ['3', useless],
  ],
})

const audit: StepKind = { title: '客资审核', outcomes: [] }

/** By the customer's `operation`. */
const stepKinds: Partial<Record<string, StepKind>> = {
  0: audit,
  1: {
    title: '提纯操作',
    outcomes: [
      ['2', follow],
      ['3', onward('转邀约')],
      ['1', useless],
    ],
  },
  2: {
    title: '邀约操作',
    outcomes: [
      ['2', follow],
      ['3', book],
      ['4', onward('转门市')],
      ['1', useless],
    ],
  },
  3: inStore('门市操作', ['5', back]),
  4: { title: '订单操作', outcomes: [['1', follow]] },
  5: { title: '无用操作', outcomes: [['1', onward('恢复跟进')]] },
  6: inStore('已预约'),
  7: inStore('已到店'),
  8: inStore('进店未定'),
}

export const stepKindOf = ({ operation }: Customer) => stepKinds[String(operation)]
export const isAudit = (customer: Customer) => stepKindOf(customer) === audit
/** Where the service doesn't say who may decide this audit, the right to audits does. */
export const mayAudit = (pending: PendingAudit | null) => pending?.canCheck ?? !isDenied('clientResourceManage_audit')
export const outcomeOf = (customer: Customer, { operationType }: Step) =>
  stepKindOf(customer)?.outcomes.find(([code]) => code === operationType)?.[1]

/** Each is the type of the dictionary that holds its reasons. */
export const uselessKinds = [
  { value: dictTypes.invalid, label: '无效客资' },
  { value: dictTypes.lost, label: '流失客资' },
]
export const undecidedKinds = [
  { value: '1', label: '到店未定' },
  { value: '2', label: '已预约未到店' },
  { value: '3', label: '下次跟进' },
]
export const visits = { yes: '1', no: '0' }
export const decisions = [
  { value: '1', label: '审核通过' },
  { value: '2', label: '审核打回' },
]
/** Of the sign-up to an activity from which the customer came. */
export const activityAudits = { open: '0', valid: '1', invalid: '2' }

export const blankStep = () => ({
  operationType: '',
  checkStatus: '',
  wdType: '',
  uncertainCause: '',
  uselessType: '' as number | '',
  uselessReason: '',
  followTime: '',
  appointmentDay: '',
  appointmentClock: '',
  isArrival: visits.no,
  arrivalTime: '',
  validStatus: '' as number | '',
  activityAuditStatus: activityAudits.open,
  remark: '',
  pictures: [] as string[],
})
export type Step = ReturnType<typeof blankStep>

export const stepOf = (customer: Customer): Step => ({
  ...blankStep(),
  isArrival: String(customer.isArrival ?? visits.no),
  arrivalTime: customer.arrivalTime ?? '',
  validStatus: customer.validStatus,
  activityAuditStatus: String(customer.auditStatus || activityAudits.open),
})

export const demands = (setup: CrmSetup | undefined, key: SetupSwitch | undefined) => !!key && isOn(setup, key)

/** The first rule that a step breaks. */
export function faultOfStep(customer: Customer, step: Step, setup: CrmSetup | undefined) {
  const { asks, remarkSwitch, pictureSwitch } = outcomeOf(customer, step) ?? {}
  const rules: [broken: unknown, string][] = [
    [asks?.includes('useless') && !step.uselessType, '无用类型为必填项'],
    [asks?.includes('useless') && !step.uselessReason, '无用原因为必填项'],
    [demands(setup, remarkSwitch) && !step.remark.trim(), '备注为必填项'],
    [demands(setup, pictureSwitch) && !step.pictures.length, '图片为必填项'],
    [asks?.includes('appointment') && !(step.appointmentDay && step.appointmentClock), '请选择预约时间'],
    [asks?.includes('undecided') && !step.wdType, '请选择未定类型'],
  ]
  return rules.find(([broken]) => broken)?.[1]
}
