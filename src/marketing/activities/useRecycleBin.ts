import { computed, ref } from 'vue'
import { activityKinds } from '@/common/activities'
import { asSeen, choicesOf, runAction, runDelete, useList, usePagedList } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import { loadCreators } from './activityList.api'
import {
  deleteForGood,
  loadDeleted,
  recoverActivities,
  recoverActivity,
  type BinQuery,
  type DeletedActivity,
} from './recycleBin.api'

/** The kinds that are made here. */
export const deletedKinds = activityKinds.entries
  .filter(({ code }) => !activityKinds.is(code, 'support', 'giftBox'))
  .map(({ code, text }) => ({ value: String(code), label: text }))

/** Deleted activities, until they are brought back or deleted for good. */
export function useRecycleBin() {
  const defaults = (): BinQuery => ({ activityType: '', shareTitle: '', startTime: '', endTime: '', clerkIdList: [] })
  const list = usePagedList({ load: loadDeleted, defaults })
  const creators = useList(loadCreators)
  const ticked = ref<DeletedActivity[]>([])
  /** One that a colleague has brought back is in use again. */
  const whileThere = (activities: DeletedActivity[], send: () => Promise<CallResult<unknown>>) =>
    asSeen(list, activities, ({ id }) => id, send)

  return {
    list,
    creators: computed(() => choicesOf(creators.rows, 'name', 'id')),
    ticked,
    recover: (activity: DeletedActivity) =>
      runAction({
        send: whileThere([activity], () => recoverActivity(activity.id)),
        okText: '恢复活动成功',
        after: list.reload,
      }),
    recoverTicked() {
      const chosen = ticked.value
      return runAction({
        check: () => (chosen.length ? undefined : '您没有选择任何数据'),
        send: whileThere(chosen, () => recoverActivities(chosen.map(({ id }) => id))),
        okText: '批量恢复活动成功',
        after: list.reload,
      })
    },
    remove: (activity: DeletedActivity) =>
      runDelete({
        ask: '确定要删除吗?',
        send: whileThere([activity], () => deleteForGood(activity.id)),
        okText: '删除活动成功',
        after: list.reload,
      }),
  }
}
