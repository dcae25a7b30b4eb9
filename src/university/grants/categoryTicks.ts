/** A category with those below it. */
export interface Branch {
  id: number
  categoryName: string
  children?: Branch[]
}

type Tick = 'none' | 'some' | 'all'

const idsBelow = ({ children = [] }: Branch) => children.map(({ id }) => id)

/** What was ticked of the granted ids: a category goes along with any below it. */
export function tickedIds(granted: readonly number[], tree: readonly Branch[]): number[] {
  const goesAlong = (branch: Branch) => idsBelow(branch).some((id) => granted.includes(id))
  const along = tree.filter(goesAlong).map(({ id }) => id)
  return granted.filter((id) => !along.includes(id))
}

/** A category of the first level may be ticked alone, from the time before it held others. */
export function tickOf(ids: readonly number[], branch: Branch): Tick {
  const below = idsBelow(branch)
  const count = below.filter((id) => ids.includes(id)).length
  if (!count) return ids.includes(branch.id) ? 'all' : 'none'
  return count === below.length ? 'all' : 'some'
}

/** The ids after a click on a category of the first level: all below it go along. */
export function tickBranch(ids: readonly number[], branch: Branch): number[] {
  const below = idsBelow(branch)
  const others = ids.filter((id) => id !== branch.id && !below.includes(id))
  if (tickOf(ids, branch) === 'all') return others
  return [...others, ...(below.length ? below : [branch.id])]
}

/** The ids after a click on a category below another one. */
export function tickLeaf(ids: readonly number[], id: number, branch: Branch): number[] {
  const others = ids.filter((one) => one !== id && one !== branch.id)
  return ids.includes(id) ? others : [...others, id]
}

/** What is sent: whatever is ticked, then what is half ticked. Categories that are gone drop out. */
export function grantedIds(ids: readonly number[], tree: readonly Branch[]): number[] {
  const ticked = (wanted: Tick) => tree.filter((branch) => tickOf(ids, branch) === wanted).map(({ id }) => id)
  const leaves = tree.flatMap(idsBelow).filter((id) => ids.includes(id))
  return [...ticked('all'), ...leaves, ...ticked('some')]
}
