import { computed, ref, shallowRef } from 'vue'
import { isLeader } from '@/common/roles'
import { signedInUser } from '@/common/session'
import type { PickedPerson } from '@/common/staff'
import { useGroupStores, useOwnStores } from '@/common/stores'
import { choicesOf, useLatest, useList, usePagedList } from '@/core/blocks'
import {
  loadActions,
  loadModules,
  loadOperations,
  type LogQuery,
  type OperationAction,
  type OperationModule,
} from './operationLog.api'

type ModuleOption = { label: string; value: number; children?: ModuleOption[] }
const moduleOption = ({ id, moduleName, children }: OperationModule): ModuleOption => ({
  label: moduleName,
  value: id,
  children: children?.map(moduleOption),
})

/** What staff did in the store, or in another one that the user works in; for leaders in any of the group. */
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
  const log = usePagedList({
    load: loadOperations,
    defaults: blankQuery,
    remembersSize: false, // it opens over any screen
    when: () => visible.value,
  })

  /** Typed, but not searched for yet. */
  const keyword = ref('')
  const operators = shallowRef<PickedPerson[]>([])

  const groupStores = useGroupStores()
  const ownStores = useOwnStores()
  /** None where there is only one to look at. */
  const stores = computed(() => {
    if (isLeader()) return groupStores.value
    return ownStores.items.length > 1 ? choicesOf(ownStores.items, 'storeName', 'storeId') : []
  })

  const moduleTree = useList(loadModules, { when: () => visible.value })
  const modules = computed(() => moduleTree.rows.map(moduleOption))

  const actions = shallowRef<OperationAction[]>([])
  const latestActions = useLatest()
  async function chooseModule(moduleId: number | undefined) {
    log.query.moduleId = moduleId ?? ''
    log.query.actionId = ''
    actions.value = []
    if (moduleId === undefined) return
    const result = await latestActions(loadActions(moduleId))
    if (result?.ok) actions.value = result.data ?? []
  }

  function chooseOperators(people: PickedPerson[]) {
    operators.value = people
    log.query.clerkId = people.map(({ clerkId }) => clerkId).join(',')
  }

  function search() {
    log.query.content = keyword.value
    return log.search()
  }

  function clearFilters() {
    keyword.value = ''
    operators.value = []
    actions.value = []
    Object.assign(log.query, blankQuery())
  }

  /** The page stays. */
  function reset() {
    clearFilters()
    return log.reload()
  }

  function open() {
    clearFilters()
    log.page = 1
    visible.value = true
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
