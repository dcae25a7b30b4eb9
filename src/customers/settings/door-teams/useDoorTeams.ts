import { loadStaffByPost } from '@/common/staff'
import { exportList, runDelete, useFormDialog, useLoaded, usePagedList, withPresent } from '@/core/blocks'
import { lengthBetween, required } from '@/core/helpers/texts'
import {
  exportTeams,
  loadTeams,
  removeTeam,
  saveTeam,
  type DoorTeam,
  type TeamPost,
  type TeamQuery,
} from './doorTeams.api'

export function useDoorTeams() {
  const list = usePagedList({
    load: loadTeams,
    defaults: (): TeamQuery => ({ messageName: '' }),
  })
  const staff = useLoaded(loadStaffByPost)

  const dialog = useFormDialog<DoorTeam>({
    blank: () => ({ teamName: '', isUsing: 1 }),
    rules: { teamName: [required('请输入小组名称'), lengthBetween(2, 30)] },
    save: saveTeam,
    okText: '成功',
    list,
  })

  /** A member who no longer holds the post stays among its choices. */
  function choicesFor(post: TeamPost) {
    const choices = (staff.record?.[post.staff] ?? []).map(({ clerkId, name }) => ({
      value: String(clerkId),
      label: name,
    }))
    return withPresent(choices, String(dialog.form[post.id] || ''), dialog.form[post.name])
  }

  const remove = (team: DoorTeam) => runDelete({ send: () => removeTeam(team), okText: '成功', after: list.reload })
  const download = () => exportList({ kind: 'file', list, fileName: '爱婴团队.xlsx', send: exportTeams })

  return { list, dialog, choicesFor, remove, download }
}
