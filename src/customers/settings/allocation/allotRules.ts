import { handOvers, ruleKinds, type AllotRule, type AllotStage, type Paths } from './allocation.api'

export const criteria = {
  [ruleKinds.codes.intention]: { field: 'degree', label: '意向度', placeholder: '请选择' },
  [ruleKinds.codes.staff]: { field: 'department', label: '部门/员工', placeholder: '查看部门/人员' },
  [ruleKinds.codes.channel]: { field: 'channel', label: '渠道', placeholder: '查看渠道' },
} as const
type Kind = keyof typeof criteria

export const intentionChoices = ['A', 'B', 'C', 'D', 'E', 'F'].map((label, place) => ({
  label,
  value: String(place + 1),
}))

export const kindOf = ({ setupRuleType }: AllotStage) => Number(setupRuleType) as Kind
/** Right after the entry nobody knows the intention yet. */
export const kindsOf = ({ processType }: AllotStage) =>
  ruleKinds.options.filter(({ value }) => !handOvers.is(processType, 'fromEntry') || !ruleKinds.is(value, 'intention'))
export const rulesInForce = (stage: AllotStage) =>
  stage.ruleList[kindsOf(stage).findIndex(({ value }) => value === kindOf(stage))]

export const titleOf = ({ processType }: AllotStage, purifies: boolean) =>
  handOvers.is(processType, 'fromEntry') && !purifies ? '开发到邀约' : handOvers.text(processType)

function pathsOf(text: string | undefined): Paths {
  try {
    return (JSON.parse(text || '[]') as Paths).map((path) => [path].flat())
  } catch {
    return [] // to be chosen anew; the other rules still show
  }
}

export interface Branch {
  value: string | number
  label?: string
  children?: Branch[]
}

/** The way to each leaf of a tree, by the leaf. */
const pathsByLeaf = (options: Branch[], above: Paths[number] = []): [string, Paths[number]][] =>
  options.flatMap(({ value, children }) => {
    const path = [...above, value]
    return children ? pathsByLeaf(children, path) : [[String(value), path]]
  })

/** The branch or leaf to which a way leads, with the way as the tree writes it. */
function standing(
  [id, ...below]: Paths[number],
  options: Branch[] = [],
): { node: Branch; path: Paths[number] } | undefined {
  const node = options.find(({ value }) => String(value) === String(id))
  if (!node) return undefined
  const rest = below.length ? standing(below, node.children) : { node, path: [] }
  return rest && { node: rest.node, path: [node.value, ...rest.path] }
}

/** What was chosen, where it stands by now: somebody who has changed department is still chosen. */
export function presentPaths(paths: Paths, options: Branch[]): Paths {
  const present = new Map(pathsByLeaf(options))
  const moved = (path: Paths[number]) => (path.length > 1 ? present.get(String(path.at(-1))) : undefined)
  return paths.map((path) => standing(path, options)?.path ?? moved(path) ?? path)
}

const whole = 'whole'
/** The control ticks leaves alone, so a branch that was chosen itself is one within it. */
export const asLeaves = (paths: Paths, options: Branch[]): Paths =>
  paths.map((path) => (standing(path, options)?.node.children ? [...path, whole] : path))
export const fromLeaves = (paths: Paths): Paths =>
  paths.map((path) => (path.at(-1) === whole ? path.slice(0, -1) : path))
export const withWhole = (options: Branch[], paths: Paths): Branch[] =>
  options.map((node) => {
    const below = paths.flatMap(([id, ...rest]) => (id === node.value ? [rest] : []))
    if (!node.children || !below.length) return node
    const itself = below.some(([id]) => id === whole) ? [{ value: whole, label: node.label }] : []
    return { ...node, children: [...itself, ...withWhole(node.children, below)] }
  })

/** A copy to edit, with every list that the stage offers and the choices made again from their texts. */
export const readStage = (stage: AllotStage): AllotStage => ({
  ...stage,
  setupRuleType: kindOf(stage),
  ruleList: kindsOf(stage).map(({ value: kind }, place) =>
    (stage.ruleList?.[place] ?? []).map((rule) => ({
      ...rule,
      [criteria[kind].field]: pathsOf(rule.echoData),
      allotClerk: pathsOf(rule.allotEchoData),
    })),
  ),
})

/** Says why no rule was added, if none was. */
export function addRule(stage: AllotStage): string | undefined {
  const kind = kindOf(stage)
  const rules = rulesInForce(stage)!
  if (ruleKinds.is(kind, 'intention') && rules.length >= intentionChoices.length) return '意向度最多添加六个规则'
  rules.push({ ruleType: String(kind), [criteria[kind].field]: [], allotRule: '', allotClerk: [] })
}

/** A department that was chosen itself has none above it. */
const idsAt = (paths: Paths, level: number) => [...new Set(paths.map((path) => path.at(level) ?? path[0]))].join()

export function chooseCriterion(rule: AllotRule, kind: Kind, paths: Paths) {
  Object.assign(rule, { [criteria[kind].field]: paths, echoData: JSON.stringify(paths), fromIds: idsAt(paths, -1) })
}

export function chooseReceivers(rule: AllotRule, paths: Paths) {
  const ids = { allotClerkIds: idsAt(paths, -1), allotDepartmentId: idsAt(paths, -2) }
  Object.assign(rule, { allotClerk: paths, allotEchoData: JSON.stringify(paths), ...ids })
}
