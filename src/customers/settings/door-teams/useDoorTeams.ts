import { loadStaffByPost } from '@/common/staff'
import { exportList, runDelete, useFormDialog, useLoaded, usePagedList, withPresent } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { lengthBetween, required } from '@/core/helpers/texts'
import {
  checkMember,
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

  async function chooseMember(post: TeamPost, clerkId = '') {
    const { form } = dialog
    form[post.name] = choicesFor(post).find(({ value }) => value === clerkId)?.label ?? ''
    form[post.id] = clerkId
    if (!clerkId) return
    const isStillChosen = () => dialog.visible && dialog.form === form && form[post.id] === clerkId
    const notice = await checkMember(clerkId)
    if (!notice.ok || !notice.data || !isStillChosen()) return
    if (!(await ask(notice.data, { title: '提醒' })) && isStillChosen()) form[post.id] = form[post.name] = ''
  }

  const remove = (team: DoorTeam) => runDelete({ send: () => removeTeam(team), okText: '成功', after: list.reload })
  const download = () => exportList({ kind: 'file', list, fileName: '爱婴团队.xlsx', send: exportTeams })

  return { list, dialog, choicesFor, chooseMember, remove, download }
}
