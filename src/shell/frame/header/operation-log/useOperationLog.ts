import { ref, shallowRef } from 'vue'
import { useLatest, usePagedList } from '@/core/blocks'
import { signedInUser } from '@/core/session'
import { useGroupStores } from '@/common/stores'
import { type PickedPerson } from '@/common/staff'
import {
  loadOperations,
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
  const visible = ref(false)
  const blankQuery = (): LogQuery => ({
    storeId,
    content: '',
    moduleId: '',
    actionId: '',
    startTime: '',
    endTime: '',
    clerkId: '',
  })
  const log = usePagedList<OperationEntry, LogQuery>({ load: loadOperations, defaults: blankQuery })

  /** Typed, but not searched for yet. */
  const keyword = ref('')
  const operators = shallowRef<PickedPerson[]>([])

  const stores = useGroupStores()

  const modules = shallowRef<ModuleOption[]>([])
  async function reloadModules() {
    const result = await loadModules()
    if (result.ok) modules.value = result.data.map(moduleOption)
  }

  const actions = shallowRef<OperationAction[]>([])
  const latestActions = useLatest()
  async function chooseModule(moduleId: number | undefined) {
    log.query.moduleId = moduleId ?? ''
    log.query.actionId = ''
    actions.value = []
    if (moduleId === undefined) return
    const result = await latestActions(loadActions(moduleId))
    if (result?.ok) actions.value = result.data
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
  function reset() {
    keyword.value = ''
    operators.value = []
    actions.value = []
    Object.assign(log.query, blankQuery())
    return log.reload()
  }

  function open() {
    log.page = 1
    visible.value = true
    void reset()
    void reloadModules()
  }

  return {
    visible,
    log,
    keyword,
    operators,
    stores,
    modules,
    actions,
    chooseModule,
    chooseOperators,
    search,
    reset,
    open,
  }
}
