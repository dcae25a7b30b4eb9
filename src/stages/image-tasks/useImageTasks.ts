import { useRoute, type LocationQuery } from 'vue-router'
import { signedInUser } from '@/common/session'
import {
  runAction,
  useLink,
  usePagedList,
  usePolling,
  type MenuEntry,
  type Page,
  type PageRequest,
} from '@/core/blocks'
import { mapData } from '@/core/request'
import { isDenied } from '@/core/session'
import { limits } from '@facts/limits'
import { taskStates } from '@facts/photos'
import { loadFinished, loadQueue, pinTask, unpinTask, type ImageTask, type TaskQuery } from './imageTasks.api'
import { finishedTab, isWaiting, kindOnTab, queues, taskTabs } from './taskKinds'

const tabIn = ({ importStatus }: LocationQuery) => taskTabs.find(({ value }) => value === importStatus)?.value

/** A queue comes whole, as one page. */
const loadWholeQueue = async ({ pageNumber: _page, pageSize: _size, ...query }: TaskQuery & PageRequest) =>
  mapData(await loadQueue(query), (tasks): Page<ImageTask> => ({
    content: tasks ?? [],
    totalElements: tasks?.length ?? 0,
  }))

export function useImageTasks() {
  const firstTab = tabIn(useRoute().query) ?? queues.import
  const list = usePagedList({
    load: (query) => (query.tab === finishedTab ? loadFinished(query) : loadWholeQueue(query)),
    defaults: (): TaskQuery => ({
      tab: firstTab,
      queryText: '',
      clerkIds: [],
      date1: '',
      date2: '',
      storeGroupIds: [signedInUser().storeId],
      kind: undefined,
    }),
    keptOnReset: ['tab'],
    about: ({ tab }) => tab,
  })
  const { query } = list

  function chooseTab(tab: string) {
    Object.assign(query, { tab, kind: kindOnTab(query.kind, tab) })
    return list.search()
  }
  useLink((linked) => {
    const tab = tabIn(linked)
    if (tab && tab !== query.tab) void chooseTab(tab)
  })

  // a queue in which all tasks wait for their hour is left alone
  const isMoving = () =>
    query.tab !== finishedTab && list.rows.some(({ importStatus }) => importStatus !== taskStates.waiting)
  usePolling(() => list.refresh(), 5000, isMoving)

  function menuOf(task: ImageTask): MenuEntry[] {
    // whoever hasn't been refused this right has it
    if (!isWaiting(task) || isDenied('_import:toTop')) return []
    const pinned = list.rows.filter(({ topIndex }) => topIndex)
    const pin = () =>
      runAction({
        check: () =>
          !task.topIndex && pinned.length >= limits.pinnedTasks ? `最多只能置顶${limits.pinnedTasks}条数据` : undefined,
        send: () => pinTask(task),
        okText: '置顶成功',
        after: list.refresh,
      })
    const unpin = () => runAction({ send: () => unpinTask(task), okText: '取消置顶成功', after: list.refresh })
    return [
      ...(task.id === pinned[0]?.id ? [] : [{ text: '置顶', run: pin }]),
      ...(task.topIndex ? [{ text: '取消置顶', run: unpin }] : []),
    ]
  }

  return { list, chooseTab, menuOf }
}
