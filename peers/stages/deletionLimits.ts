import { stageStates } from '../../facts/orders'
import { shootingStatus } from '../common/orders/orderStatus'
import { keyOf, type Round } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { refuse, type Call } from '../kernel/endpoint'

/** By the codes of the setting `deleteImgLimits`. */
const limits = [
  ['shooting', '拍摄'],
  ['beginner', '初修'],
  ['select', '选片'],
  ['refiner', '精修'],
  ['designer', '设计'],
  ['lookRefiner', '精修看版'],
  ['lookDesigner', '设计看版'],
] as const

/** Refuses where the store keeps a round's photos until some work is done that isn't. */
export function refusalOfDeletion(call: Call<unknown>, rounds: readonly Readonly<Round>[]) {
  const codes = settingsOf(call, call.store.id).deleteImgLimits.map(Number)
  for (const round of rounds) {
    const statusOf = (work: (typeof limits)[number][0]) =>
      work === 'shooting'
        ? shootingStatus(call.collection('arrangements').where(keyOf(round)))
        : round.stages[work].status
    const open = limits.find(([work], code) => codes.includes(code) && statusOf(work) !== stageStates.done)
    if (open) return refuse(`${round.arrangeNum} ${open[1]}未完成，门店设置不允许删除照片`)
  }
}
