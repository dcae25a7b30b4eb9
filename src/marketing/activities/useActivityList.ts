import { computed, ref } from 'vue'
import { useRouter } from 'vue-router'
import { activityKinds, isOrderKind } from '@/common/activities'
import {
  asNow,
  choicesOf,
  exportList,
  runAction,
  useAnswer,
  useList,
  usePagedList,
  type PageRequest,
} from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { RowAction } from '@/core/grid'
import { alreadyDone } from '@/core/request'
import { hasScreen } from '@/core/router'
import { paths } from '../paths'
import { editorOf, type ActivityRow } from './activity'
import {
  deleteActivity,
  exportSignUps,
  loadActivities,
  loadCreators,
  switchStatistics,
  type ActivityPage,
  type ActivityQuery,
} from './activityList.api'

/** The sign-ups of a kind come with all its activities, unless some are ticked. */
const ignoredByExport = {
  shareTitle: '活动标题',
  clerkIdList: '创建人',
  startTime: '时间',
  activityStatus: '活动状态',
}

/** The store's marketing activities with what they have brought. */
export function useActivityList() {
  const router = useRouter()
  const shown = (): ActivityPage | undefined => list.reply
  const list = usePagedList({
    load: (query: ActivityQuery & PageRequest) => loadActivities(query, shown()),
    defaults: (): ActivityQuery => ({
      shareTitle: '',
      clerkIdList: [],
      dateType: '',
      startTime: '',
      endTime: '',
      activityTypeList: [],
      activityStatus: [],
    }),
  })
  const creators = useList(loadCreators)
  const ticked = ref<ActivityRow[]>([])

  async function exportTicked() {
    const [kind, ...others] = list.query.activityTypeList
    if (others.length) return void toast.warning('只能导出一种活动类型!')
    if (!kind) return void toast.warning('请先选择活动类型!')
    const ids = ticked.value.map(({ id }) => id)
    const fileName = `${activityKinds.text(kind)}报名表.xlsx`
    const ofList = !ids.length && { list, ignored: ignoredByExport }
    await exportList({ kind: 'file', fileName, send: () => exportSignUps(kind, ids), ...ofList })
  }

  /** The call turns the switch over, however it stands: a colleague may have done it. The sums are the service's to say. */
  const setCounting = (activity: ActivityRow, wanted: number) =>
    asNow(list, activity, ({ id, isStatistics }) =>
      isStatistics === wanted ? Promise.resolve(alreadyDone) : switchStatistics(id),
    )

  const leadsTo = (path: string) => hasScreen(router, path)
  const showPoster = useAnswer(() => import('./SharePoster.vue'))
  const rowActions: RowAction<ActivityRow>[] = [
    { text: '分享活动', run: (activity) => showPoster({ activity }) },
    {
      text: '分佣详情',
      shown: ({ activityType }) => isOrderKind(activityType) && leadsTo(paths.commissions),
      run: ({ id: activityId }) => router.push({ path: paths.commissions, query: { activityId } }),
    },
    {
      text: '报名表',
      shown: () => leadsTo(paths.signUps),
      run: ({ id: activityId, activityType, shareTitle }) =>
        router.push({ path: paths.signUps, query: { activityId, activityType, shareTitle } }),
    },
    {
      text: '删除',
      isDanger: true,
      // it can be taken back from the recycle bin
      run: ({ id }) => runAction({ send: () => deleteActivity(id), okText: '删除成功', after: list.reload }),
    },
    {
      text: '编辑',
      shown: (row) => Number(row.permissionUpdate) === 1 && leadsTo(editorOf(row)?.path ?? ''),
      run: (row) => router.push(editorOf(row)!),
    },
  ]

  return {
    list,
    creators: computed(() => choicesOf(creators.rows, 'name', 'id')),
    ticked,
    exportTicked,
    setCounting,
    rowActions,
  }
}
