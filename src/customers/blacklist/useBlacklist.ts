import { ref } from 'vue'
import { runAction, useFormDialog, useLoaded, usePagedList } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { isMobileNumber, required } from '@/core/helpers/texts'
import {
  blockCustomer,
  loadBlacklist,
  loadRights,
  unblockCustomers,
  type BlacklistQuery,
  type BlockedCustomer,
  type BlockForm,
} from './blacklist.api'

export function useBlacklist() {
  const list = usePagedList({
    load: loadBlacklist,
    defaults: (): BlacklistQuery => ({ nameOrPhone: '', minTime: '', maxTime: '' }),
  })
  const rights = useLoaded(loadRights)
  const reset = () => Promise.all([list.reset(), rights.refresh()])

  const dialog = useFormDialog<BlockForm>({
    blank: () => ({ name: '', phone: '', remark: '' }),
    rules: {
      name: required('姓名不能为空'),
      phone: [
        required('请输入电话号码'),
        {
          validator: (_, phone: string) => !phone || isMobileNumber(phone),
          message: '请输入正确手机号码',
          trigger: 'blur',
        },
      ],
    },
    save: blockCustomer,
    okText: '添加成功',
    saved: reset, // no search hides the new entry
  })

  async function unblock(rows: BlockedCustomer[], question: string, okText?: string) {
    if (!(await ask(question, { title: '移除黑名单', cancel: '再想想' }))) return
    await runAction({ send: () => unblockCustomers(rows.map(({ id }) => id)), okText, after: list.reload })
  }

  const ticked = ref<BlockedCustomer[]>([])
  const remove = (row: BlockedCustomer) => unblock([row], '确定将对方移除黑名单吗？')
  const removeTicked = () =>
    ticked.value.length
      ? unblock(ticked.value, '确定将选中用户移除黑名单吗？', '移除成功！')
      : toast.error('至少勾选一个客户！')

  return { list, rights, reset, dialog, ticked, remove, removeTicked }
}
