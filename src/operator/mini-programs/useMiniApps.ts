import { ref } from 'vue'
import { runAction, useAnswer, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { RowAction } from '@/core/grid'
import { whileBusy } from '@/core/presses'
import { authStates, blankQuery, loadMiniApps, release, releaseAll, type MiniApp, type Step } from './miniApps.api'

/** The programs, and what is done to one of them, to the ticked ones or to all. */
export function useMiniApps() {
  const list = usePagedList({
    load: loadMiniApps,
    defaults: blankQuery,
    paging: 'list',
  })
  const ticked = ref<MiniApp[]>([])

  const openPublish = useAnswer(() => import('./PublishDialog.vue'))
  const openInfo = useAnswer(() => import('./InfoDialog.vue'))
  const openRegistrations = useAnswer(() => import('./Registrations.vue'))
  async function reloadAfter(isDone: Promise<true | undefined>) {
    if (await isDone) await list.reload()
  }

  const publish = (step: Step) => (app: MiniApp) => reloadAfter(openPublish({ step, appIds: [app.appId], way: 'one' }))
  const edit = (what: 'nickName' | 'avatar' | 'signature' | 'search' | 'domains' | 'categories') => (app: MiniApp) =>
    reloadAfter(openInfo({ app, what }))
  const actions: RowAction<MiniApp>[] = [
    { text: '上传代码', run: publish('code') },
    { text: '设置隐私保护', run: publish('privacy') },
    { text: '提交审核', run: publish('audit') },
    {
      text: '申请发布',
      run: ({ appId }) => runAction({ send: () => release(appId), okText: '提交成功', after: list.reload }),
    },
    { text: '设置域名', run: edit('domains') },
    { text: '设置类目', run: edit('categories') },
    { text: '修改名称', run: edit('nickName') },
    { text: '修改头像', run: edit('avatar') },
    { text: '修改简介', run: edit('signature') },
    { text: '搜索状态', run: edit('search') },
  ]

  /** The programs that a batch is for. */
  function chosen() {
    if (!ticked.value.length) toast.warning('请先选择需要进行批量操作的数据！')
    return ticked.value.map(({ appId }) => appId)
  }
  function publishTicked(step: Step) {
    const appIds = chosen()
    if (appIds.length) void reloadAfter(openPublish({ step, appIds, way: 'ticked' }))
  }
  function releaseTicked() {
    const appIds = chosen()
    if (appIds.length) void runAction({ send: () => releaseAll(appIds), okText: '提交成功', after: list.reload })
  }
  async function publishAll() {
    // whatever is searched for in the list
    const authorised = { ...blankQuery(), authStatus: String(authStates.codes.authorised), pageNum: 1, pageSize: 1 }
    const found = await whileBusy(() => loadMiniApps(authorised))
    if (!found.ok) return
    const first = found.data?.list[0]
    if (first) void reloadAfter(openPublish({ appIds: [first.appId], way: 'all' }))
    else toast.error('系统内暂不存在已授权的小程序信息')
  }

  return { list, ticked, actions, publishTicked, releaseTicked, publishAll, openRegistrations }
}
