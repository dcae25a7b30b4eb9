import { roleIds, type RoleName } from '../../common/organisation/defaultRoles'
import { blankClerk, demoPassword, hashPassword } from '../../common/organisation/records'
import { inTurn, personName } from '../../customers/demoPeople'
import { avatar } from '../../demo-files'
import { dayOf, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'

const roles: RoleName[] = ['店长', '前台', '门市', '摄影师', '化妆师', '选片师', '设计师']

/**
 * Who works in the stores that exist in the demo by their names only. Too many for every test, so the demo studio of `npm
 * start` has them. Those that are new today have yet to take somebody on.
 */
export function addStoreStaff({ collection }: Studio) {
  const passwordHash = hashPassword(demoPassword)
  const profiles = collection('storeProfiles')
    .all()
    .filter(({ size }) => size)
  for (const [turn, { storeId, size }] of profiles.entries()) {
    const { createTime, managerName, telephone } = collection('stores').find(storeId)!
    if (dayOf(createTime) === today()) continue
    const isManaged = collection('clerks').where({ storeId }).length > 0
    for (const [place, role] of roles.slice(0, size + 2).entries()) {
      if (role === '店长' && isManaged) continue
      const name = role === '店长' ? managerName : personName(turn * 5 + place)
      collection('clerks').insert({
        ...blankClerk,
        storeId,
        departmentId: collection('departments').where({ storeId })[0]!.id,
        name,
        account: role === '店长' ? telephone : String(13_910_000_000 + turn * 10 + place),
        passwordHash,
        headUrl: avatar(name),
        roleIds: [roleIds[role]],
        createTime: inTurn([createTime, `${dayOf(createTime)} 18:20:00`], place),
      })
    }
  }
}
