import { targetLevels, targetStandards, validities } from '../../../facts/customers'
import type { Customer } from '../../common/customers/customer'
import { departmentPath } from '../../common/organisation/departments'
import type { Studio } from '../../kernel/records'
import { customersNow } from '../withStatus'
import type { LeadTarget } from './records'

type Target = Readonly<LeadTarget>

export const sharesOf = ({ collection }: Studio, { id }: Target) => collection('leadTargets').where({ parentId: id })

export const departmentsOf = (studio: Studio, clerkId: number) =>
  departmentPath(studio, studio.collection('clerks').find(clerkId)?.departmentId)

export function ownerNameOf({ collection }: Studio, target: Pick<Target, 'storeId' | 'departmentId' | 'clerkId'>) {
  if (target.clerkId) return collection('clerks').find(target.clerkId)?.name ?? ''
  if (target.departmentId) return collection('departments').find(target.departmentId)?.departmentName ?? ''
  return collection('stores').find(target.storeId)?.name ?? ''
}

/** The enquiries of the target's month, or those that its activity brought, by whoever won them. */
function wonFor(studio: Studio, target: Target) {
  const isCounted = ({ createTime, activityOrderId }: Readonly<Customer>) =>
    target.startTime
      ? createTime.startsWith(target.startTime.slice(0, 7))
      : studio.collection('signUps').find(activityOrderId)?.activityId === target.activityId
  const isOwn = (exploiterId: number) =>
    target.objectLevel === targetLevels.store ||
    (target.clerkId ? exploiterId === target.clerkId : departmentsOf(studio, exploiterId).includes(target.departmentId))
  const isValid = ({ validStatus }: Readonly<Customer>) =>
    target.objectStandard !== targetStandards.valid || validStatus === validities.valid
  return customersNow(studio).filter(
    (customer) =>
      customer.storeId === target.storeId && isValid(customer) && isCounted(customer) && isOwn(customer.exploiterId),
  ).length
}

/** A target with its shares as the search gives it; those of the asking user are marked. */
export function targetNode(studio: Studio, target: Target, userId: number): object {
  const { managerId, clerkId, departmentId, objectNum } = target
  const activity = studio.collection('activities').find(target.activityId)
  const wayToPerson = (id: number) => (id ? [...departmentsOf(studio, id), id] : [])
  return {
    ...target,
    activityId: target.activityId || null,
    activityStr: activity ? [activity.activityType, activity.id] : [],
    activityTitle: activity?.shareTitle ?? null,
    departmentId: departmentId || null,
    departmentStr: departmentPath(studio, departmentId),
    clerkId: clerkId || null,
    clerkStr: wayToPerson(clerkId),
    managerStr: wayToPerson(managerId),
    managerHeadUrl: studio.collection('clerks').find(managerId)?.headUrl ?? null,
    levelName: ownerNameOf(studio, target),
    resultRate: objectNum ? Math.round((wonFor(studio, target) / objectNum) * 100) : 0,
    isCurrent: managerId === userId,
    children: sharesOf(studio, target).map((share) => targetNode(studio, share, userId)),
  }
}
