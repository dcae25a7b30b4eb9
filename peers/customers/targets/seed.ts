import { targetLevels, targetStandards, targetTypes } from '../../../facts/customers'
import { staffAtWork } from '../../common/organisation/presence'
import { today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import type { LeadTarget } from './records'
import { saveShares } from './shares'

/** Sets a target and divides it among the departments and persons who bring enquiries in. */
export function setTarget(studio: Studio, storeId: number, each: number, fields: Partial<LeadTarget>) {
  const { collection } = studio
  const staff = staffAtWork({ collection }, { storeId })
  const developers = staff.filter(({ id }) => collection('customers').where({ exploiterId: id }).length)
  const target = collection('leadTargets').insert({
    storeId,
    parentId: 0,
    objectLevel: targetLevels.store,
    departmentId: 0,
    clerkId: 0,
    managerId: staff[0]!.id,
    objectType: targetTypes.month,
    objectStandard: targetStandards.all,
    startTime: '',
    activityId: 0,
    objectTitle: '',
    objectNum: each * developers.length,
    ...fields,
  })
  for (const departmentId of new Set(developers.map((clerk) => clerk.departmentId))) {
    const people = developers.filter((clerk) => clerk.departmentId === departmentId)
    const share = { objectLevel: targetLevels.department, departmentId, clerkId: 0, objectNum: each * people.length }
    const parent = departmentId ? saveShares(studio, target, [share])[0]! : target
    const ownShare = { objectLevel: targetLevels.person, departmentId: 0, objectNum: each }
    saveShares(
      studio,
      parent,
      people.map(({ id }) => ({ ...ownShare, clerkId: id })),
    )
  }
}

export function seedLeadTargets(studio: Studio) {
  const startTime = `${today().slice(0, 7)}-01 00:00:00`
  setTarget(studio, 1, 30, { startTime, objectTitle: '月度毛客资目标' })
  setTarget(studio, 1, 20, { startTime, objectStandard: targetStandards.valid, objectTitle: '月度有效客资目标' })
  setTarget(studio, 2, 15, { startTime, objectTitle: '月度毛客资目标' })
}
