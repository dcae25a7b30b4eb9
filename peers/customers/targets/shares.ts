import { targetLevels } from '../../../facts/customers'
import { staffAtWork } from '../../common/organisation/presence'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { LeadTarget } from './records'
import { ownerNameOf, sharesOf } from './targetNode'

type Target = Readonly<LeadTarget>

export interface SentShare {
  id?: number
  objectLevel?: number
  departmentId?: number | null
  clerkId?: number | null
  objectNum?: number | string
}
type Share = Pick<LeadTarget, 'objectLevel' | 'departmentId' | 'clerkId' | 'objectNum'> & { id?: number }

export const isCount = (sent: unknown) => /^[1-9]\d{0,6}$/.test(String(sent))
export const dividedOf = (shares: Pick<LeadTarget, 'objectNum'>[]) => sumOf(shares, ({ objectNum }) => objectNum)

/** The shares as they are to be: those that are kept with their new numbers, then the new ones. */
export function sharesAfter(kept: Target[], sent: SentShare[] = []): Share[] {
  const added = sent.filter(({ id }) => !id)
  return [
    ...kept.map((share) => ({
      ...share,
      objectNum: Number((sent.find(({ id }) => id === share.id) ?? share).objectNum),
    })),
    ...added.map(({ objectLevel, departmentId, clerkId, objectNum }) => {
      const isPerson = objectLevel === targetLevels.person
      return {
        objectLevel: isPerson ? targetLevels.person : targetLevels.department,
        departmentId: isPerson ? 0 : Number(departmentId ?? 0),
        clerkId: isPerson ? Number(clerkId ?? 0) : 0,
        objectNum: Number(objectNum),
      }
    }),
  ]
}

/** Why a target can't be divided so. */
export function faultOfShares(
  studio: Studio,
  target: Pick<Target, 'storeId' | 'departmentId' | 'objectNum'>,
  shares: Share[],
) {
  const { collection } = studio
  const { storeId } = target
  for (const [place, share] of shares.entries()) {
    const { id, departmentId, clerkId, objectNum } = share
    const owner = clerkId ? collection('clerks').find(clerkId) : collection('departments').find(departmentId)
    if (!id && owner?.storeId !== storeId) return `第 ${place + 1} 项分配还没有选择部门或个人`
    const name = ownerNameOf(studio, { storeId, departmentId, clerkId })
    const isRepeated = shares
      .slice(0, place)
      .some((one) => one.departmentId === departmentId && one.clerkId === clerkId)
    if (isRepeated || (departmentId && departmentId === target.departmentId)) return `${name}已有这项目标`
    if (!isCount(objectNum)) return `请输入${name}的目标数量`
    const divided = id ? dividedOf(collection('leadTargets').where({ parentId: id })) : 0
    if (objectNum < divided) return `${name}已向下分配 ${divided}，目标不能小于它`
  }
  if (dividedOf(shares) > target.objectNum) return `分配合计 ${dividedOf(shares)}，超过了目标数量 ${target.objectNum}`
}

export function saveShares(studio: Studio, parent: Target, shares: Share[]) {
  const targets = studio.collection('leadTargets')
  const { id: parentId, ...inherited } = parent
  return shares.map((share) => {
    if (share.id) return targets.patch(share.id, { objectNum: share.objectNum })!
    const { departmentId, clerkId } = share
    const [head] = staffAtWork(studio, { departmentId, isManager: 1 })
    return targets.insert({
      ...inherited,
      ...share,
      parentId,
      objectTitle: `${ownerNameOf(studio, { ...parent, ...share })}的目标`,
      managerId: clerkId || (head?.id ?? parent.managerId),
    })
  })
}

export function removeTarget(studio: Studio, target: Target) {
  for (const share of sharesOf(studio, target)) removeTarget(studio, share)
  studio.collection('leadTargets').remove(target.id)
}

export function copyTarget(studio: Studio, target: Target, changes: Pick<Target, 'startTime' | 'parentId'>) {
  const { id: parentId } = studio.collection('leadTargets').insert({ ...target, ...changes, id: undefined })
  for (const share of sharesOf(studio, target)) copyTarget(studio, share, { ...changes, parentId })
}
