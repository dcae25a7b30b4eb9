import { computed, ref } from 'vue'
import { useRouter } from 'vue-router'
import { signedInUser } from '@/common/session'
import { runAction, runDelete, useAnswer, usePagedList, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { useCaseForm } from '../case-form/useCaseForm'
import { counterShowcase, siteShowcase } from '../counterAndSite'
import { folderUploadPath } from '../folder-upload/path'
import {
  copyAllCases,
  copyCases,
  deleteCases,
  findCasePage,
  setCaseStates,
  type CaseQuery,
  type ModuleRef,
  type ShowcaseCase,
  type Switch,
} from '../showcase.api'

interface LibraryQuery extends CaseQuery {
  moduleVoList: ModuleRef[]
  websiteModuleVoList: ModuleRef[]
}
const blankQuery = (): LibraryQuery => ({
  keyword: '',
  startTime: '',
  endTime: '',
  moduleVoList: [],
  websiteModuleVoList: [],
  orderLabelVoList: [],
  status: '',
  websiteStatus: '',
  storeId: '',
})
const idsOf = (modules: ModuleRef[]) => modules.map(({ moduleId }) => ({ moduleId }))

const load = ({ moduleVoList, websiteModuleVoList, ...query }: LibraryQuery & PageRequest) =>
  findCasePage({
    ...query,
    moduleVoList: idsOf(moduleVoList),
    websiteModuleVoList: idsOf(websiteModuleVoList),
  })

type State = 'status' | 'websiteStatus'

/** All cases of a store, and what customers see of them at the counter and in the mini-program. */
export function useCaseLibrary() {
  const list = usePagedList({ load, defaults: blankQuery })

  const ticked = ref<ShowcaseCase[]>([])
  const ids = computed(() => ticked.value.map(({ id }) => id))
  const editor = useCaseForm([counterShowcase, siteShowcase], { list })

  const turnTicked = (state: State, isOn: boolean) =>
    runAction({
      check: () => (ids.value.length ? undefined : '请先选择内容'),
      send: () => setCaseStates(ids.value, { [state]: Number(isOn) }),
      okText: true,
      after: list.reload,
    })

  const remove = ({ id }: ShowcaseCase) =>
    runDelete({
      ask: '此操作将删除该案例，是否继续?',
      send: () => deleteCases([id]),
      okText: '成功',
      after: list.reload,
    })

  const askStore = useAnswer(() => import('../designer/SyncDialog.vue'))
  const { storeId } = signedInUser()
  const note = '注：同步案例列表。同步之后将覆盖门店之前全部数据，不可修改！'
  const copyAll = () => askStore({ text: '同步案例', note, send: (target) => copyAllCases(storeId, target) })
  function copyTicked() {
    const chosen = ids.value
    if (!chosen.length) return void toast.warning('请选择批量同步数据')
    return askStore({ text: '同步案例', note, send: (target) => copyCases(storeId, target, chosen) })
  }

  const router = useRouter()
  return {
    list,
    /** Begins anew with what customers see. */
    reset: () => list.resetTo({ status: 1, websiteStatus: 1 }),
    ticked,
    editor,
    turn: ({ id }: ShowcaseCase, state: State, value: Switch) => setCaseStates([id], { [state]: value }),
    turnTicked,
    remove,
    copyAll,
    copyTicked,
    importFolder: () => router.push(folderUploadPath),
  }
}
