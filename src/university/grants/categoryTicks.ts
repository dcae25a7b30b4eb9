/** A category with those below it. */
export interface Branch {
  id: number
  categoryName: string
  children?: Branch[]
}

export type Tick = 'none' | 'some' | 'all'

const idsBelow = ({ children = [] }: Branch) => children.map(({ id }) => id)

/** A category of the first level may be ticked alone, from the time before it held others. */
export function tickOf(ids: readonly number[], branch: Branch): Tick {
  const below = idsBelow(branch)
  const count = below.filter((id) => ids.includes(id)).length
  if (!count) return ids.includes(branch.id) ? 'all' : 'none'
  return count === below.length ? 'all' : 'some'
}

/** The ids after a click on a category of the first level: all below it go along. */
export function tickBranch(ids: readonly number[], branch: Branch): number[] {
  const all = [branch.id, ...idsBelow(branch)]
  const others = ids.filter((id) => !all.includes(id))
  return tickOf(ids, branch) === 'all' ? others : [...others, ...all]
}

/** The ids after a click on a category below another one, which is ticked as long as one below it is. */
export function tickLeaf(ids: readonly number[], id: number, branch: Branch): number[] {
  const others = ids.filter((one) => one !== id && one !== branch.id)
  const next = ids.includes(id) ? others : [...others, id]
  return idsBelow(branch).some((one) => next.includes(one)) ? [...next, branch.id] : next
}

/** What is sent: whatever is ticked, then what is half ticked. Categories that are gone drop out. */
export function grantedIds(ids: readonly number[], tree: readonly Branch[]): number[] {
  const ticked = (wanted: Tick) => tree.filter((branch) => tickOf(ids, branch) === wanted).map(({ id }) => id)
  const leaves = tree.flatMap(idsBelow).filter((id) => ids.includes(id))
  return [...ticked('all'), ...leaves, ...ticked('some')]
}
