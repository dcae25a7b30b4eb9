import { computed, reactive, ref, watch } from 'vue'
import { runDelete, useAnswer, useList } from '@/core/blocks'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import { notSent, type CallResult } from '@/core/request'
import {
  deleteTarget,
  levels,
  loadActivityGroups,
  loadDepartmentTree,
  loadOrganisation,
  loadPersonTree,
  searchTargets,
  type ActivityGroup,
  type LeadTarget,
  type OrgNode,
  type TargetQuery,
} from './leadTargets.api'

/** What the dialogs choose from. */
export interface TargetChoices {
  activityGroups: ActivityGroup[]
  persons: OrgNode[]
  departments: OrgNode[]
}

const nodeIn = (nodes: LeadTarget[], id: number): LeadTarget | undefined =>
  nodes.find((node) => node.id === id) ?? nodes.flatMap(({ children }) => nodeIn(children ?? [], id) ?? [])[0]

const parentsAmong = (nodes: LeadTarget[]): LeadTarget[] =>
  nodes.flatMap((node) => (node.children?.length ? [node, ...parentsAmong(node.children)] : []))

const keyOf = ({ id, levelName }: LeadTarget) => `${id} ${levelName}`

/** Which nodes of the charts show their children. Each search begins with none. */
function useUnfolding({ rows: roots, search }: { rows: () => LeadTarget[]; search: () => unknown }) {
  const unfolded = reactive(new Set<string>())
  watch(search, () => unfolded.clear())

  const isUnfolded = (node: LeadTarget) => unfolded.has(keyOf(node))
  function toggle(node: LeadTarget) {
    if (!isUnfolded(node)) unfolded.add(keyOf(node))
    else for (const parent of parentsAmong([node])) unfolded.delete(keyOf(parent))
  }

  const parents = computed(() => parentsAmong(roots()))
  const areAllUnfolded = computed({
    get: () => parents.value.length > 0 && parents.value.every(isUnfolded),
    set: (isOn) => (isOn ? parents.value.forEach((parent) => unfolded.add(keyOf(parent))) : unfolded.clear()),
  })
  return { isUnfolded, toggle, areAllUnfolded }
}

export function useLeadTargets() {
  const list = useList(searchTargets, {
    defaults: (): TargetQuery => ({
      objectLevel: levels.codes.store,
      startTime: formatDate(period('month')[0], momentPattern),
      objectStandard: '',
      activityId: '',
      departmentId: '',
      clerkId: '',
    }),
    about: ({ objectLevel }) => objectLevel,
    keptOnReset: ['objectLevel'],
  })
  const organisation = useList(loadOrganisation)
  const persons = useList(loadPersonTree)
  const departments = useList(loadDepartmentTree)
  const activityGroups = useList(loadActivityGroups)
  const choices = reactive({
    activityGroups: computed(() => activityGroups.rows),
    persons: computed(() => persons.rows),
    departments: computed(() => departments.rows),
  })

  /** Charts grow downwards instead of to the right. */
  const isHorizontal = ref(false)
  function searchAfresh(load = list.reload) {
    isHorizontal.value = false
    return load()
  }

  const openTarget = useAnswer(() => import('./TargetDialog.vue'))
  const openPersonTarget = useAnswer(() => import('./PersonTargetDialog.vue'))
  const openCopy = useAnswer(() => import('./CopyTargetDialog.vue'))

  async function create() {
    if (persons.failed) void persons.reload()
    await openTarget({ choices })
    await list.reload()
  }

  async function edit(target: LeadTarget) {
    async function read(): Promise<CallResult<LeadTarget | undefined>> {
      await list.refresh()
      return list.failed ? notSent : { ok: true, data: nodeIn(list.rows, target.id), msg: '' }
    }
    const hasShares = levels.is(target.objectLevel, 'store', 'department')
    const open = hasShares ? openTarget({ choices, target, read }) : openPersonTarget({ target, read })
    if (await open) await searchAfresh()
  }

  async function copy(target: LeadTarget) {
    const startTime = await openCopy({ target })
    if (!startTime) return
    Object.assign(list.query, { startTime, activityId: '' })
    await searchAfresh()
  }

  const remove = ({ id }: LeadTarget) =>
    runDelete({ send: () => deleteTarget(id), okText: '删除成功', after: () => searchAfresh() })

  const { areAllUnfolded, ...unfolding } = useUnfolding({ rows: () => list.rows, search: () => list.view })
  const chart = { ...unfolding, edit, copy, remove }
  return { list, organisation, choices, isHorizontal, areAllUnfolded, searchAfresh, create, chart }
}

/** What the nodes of the charts can do. */
export type Chart = ReturnType<typeof useLeadTargets>['chart']
