import { ref, shallowRef } from 'vue'
import { useLatest, usePagedList } from '@/core/blocks'
import { signedInUser } from '@/core/session'
import { useGroupStores } from '@/common/stores'
import { type PickedPerson } from '@/common/staff'
import {
  getOperLogList,
  loadActions,
  loadModules,
  type LogQuery,
  type OperationAction,
  type OperationEntry,
  type OperationModule,
} from './operationLog.api'

type ModuleOption = { label: string; value: number; children?: ModuleOption[] }
const moduleOption = ({ id, moduleName, children }: OperationModule): ModuleOption => ({
  label: moduleName,
  value: id,
  children: children?.map(moduleOption),
})

/** What staff did in a store of the group. */
export function useOperationLog() {
  const { storeId } = signedInUser()
  const systemLogVisible = ref(false)
  const blankQuery = (): LogQuery => ({
    storeId,
    content: '',
    moduleId: '',
    actionId: '',
    startTime: '',
    endTime: '',
    clerkId: '',
  })
  const log = usePagedList<OperationEntry, LogQuery>({ load: getOperLogList, defaults: blankQuery })

  /** Typed, but not searched for yet. */
  const keyword = ref('')
  const operators = shallowRef<PickedPerson[]>([])

  const secondStore = useGroupStores()

  const operModules = shallowRef<ModuleOption[]>([])
  async function getOperModules() {
    const result = await loadModules()
    if (result.ok) operModules.value = result.data.map(moduleOption)
  }

  const operActions = shallowRef<OperationAction[]>([])
  const latestActions = useLatest()
  async function getOperActions(moduleId: number | undefined) {
    log.query.moduleId = moduleId ?? ''
    log.query.actionId = ''
    operActions.value = []
    if (moduleId === undefined) return
    const result = await latestActions(loadActions(moduleId))
    if (result?.ok) operActions.value = result.data
  }

  function chooseOperators(people: PickedPerson[]) {
    operators.value = people
    log.query.clerkId = people.map(({ clerkId }) => clerkId).join(',')
  }

  function search() {
    log.query.content = keyword.value
    return log.search()
  }

  /** Empties the filters; the page stays. */
  function resetClick() {
    keyword.value = ''
    operators.value = []
    operActions.value = []
    Object.assign(log.query, blankQuery())
    return log.reload()
  }

  function viewSystemLog() {
    log.page = 1
    systemLogVisible.value = true
    void resetClick()
    void getOperModules()
  }

  return {
    systemLogVisible,
    log,
    keyword,
    operators,
    secondStore,
    operModules,
    operActions,
    getOperActions,
    chooseOperators,
    search,
    resetClick,
    viewSystemLog,
  }
}
