import { stageStates } from '../../../facts/orders'
import type { Appointment, Arrangement } from '../schedule/records'
import type { Round } from './records'

const { waiting, done, running } = stageStates

/** How far a round has come; the first has the id 1. */
export const orderStatuses = [
  '已订单待预约',
  '已预约待拍摄',
  '拍摄中',
  '已拍摄待初修',
  '初修中',
  '已初修待安排选片',
  '已安排待选片',
  '选片中',
  '已选片待安排精修工作',
  '已安排待精修',
  '已精修待安排看版工作',
  '待设计',
  '已设计待发厂家',
  '已发厂家',
  '已到店',
  '已取件完成',
].map((name, index) => ({ id: index + 1, name }))

/** A round is shot when all its spots are. */
export function shootingStatus(spots: readonly Arrangement[]): number {
  if (spots.every(({ photographerStatus }) => photographerStatus === waiting)) return waiting
  return spots.every(({ photographerStatus }) => photographerStatus === done) ? done : running
}

interface Progress {
  round: Readonly<Round>
  spots: readonly Arrangement[]
  selection: Appointment | undefined
  fineLook: Appointment | undefined
  /** When the last product came back from its factory; empty while one is away. */
  backTime: string
}

/** The furthest step that a round has reached, whatever was skipped on the way. */
export function orderStatusOf({ round: { stages }, spots, selection, fineLook, backTime }: Progress) {
  const shooting = shootingStatus(spots)
  const isRetouched = stages.refiner.status === done
  const reached = [
    true,
    spots.some(({ photographerStartDate }) => photographerStartDate),
    shooting === running,
    shooting === done,
    stages.beginner.status === running,
    stages.beginner.status === done,
    stages.beginner.status === done && selection,
    stages.select.status === running,
    stages.select.status === done,
    stages.select.status === done && (stages.refiner.clerks.length || stages.refiner.status === running),
    isRetouched,
    (isRetouched && (fineLook || stages.lookRefiner.status === done)) || stages.designer.status === running,
    stages.designer.status === done,
    stages.sended.status === done,
    backTime,
    stages.taked.status === done,
  ]
  return orderStatuses[reached.findLastIndex(Boolean)]!
}
