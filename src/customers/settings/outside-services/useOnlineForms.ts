import { computed } from 'vue'
import { channelTree } from '@/common/channels'
import { runAction, useFormDialog, useOptions, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { lengthBetween, required } from '@/core/helpers/texts'
import {
  deleteForm,
  loadForms,
  saveFormStatus,
  saveOnlineForm,
  type FormFields,
  type OnlineForm,
} from './outsideServices.api'

/** Big class and channel. */
type ChannelPath = (string | number)[]
type Form = FormFields & { id: number | ''; channel: ChannelPath }

export function useOnlineForms(onlyRedBook: boolean) {
  const list = usePagedList({
    load: ({ channel, ...query }) =>
      loadForms({ ...query, channelId: channel[1], statusValue: onlyRedBook ? 1 : undefined }),
    defaults: () => ({ keyWords: '', channel: [] as ChannelPath }),
  })

  const channels = useOptions(channelTree, 'all')
  /** The service tells the forms of 小红书 by the name of their channel. */
  const redBookPaths = computed(() =>
    channels.items.flatMap(({ id, subList }) =>
      (subList ?? []).filter(({ name }) => name.includes('小红书')).map((channel) => [id, channel.id]),
    ),
  )
  const isRedBook = (path: ChannelPath) => redBookPaths.value.some(([, id]) => String(id) === String(path[1]))

  const dialog = useFormDialog<Form, OnlineForm>({
    blank: () => ({
      id: '',
      formName: '',
      channel: (onlyRedBook && redBookPaths.value[0]) || [],
      shotType: '',
      nameCode: '',
      mobileCode: '',
      wechatCode: '',
      status: 1,
    }),
    fromRow: ({
      formId,
      parentChannelId,
      channelId,
      formName,
      shotType,
      nameCode,
      mobileCode,
      wechatCode,
      status,
    }) => ({
      id: formId,
      channel: [String(parentChannelId), String(channelId)],
      formName,
      shotType,
      nameCode,
      mobileCode,
      wechatCode,
      status,
    }),
    rules: {
      formName: [required('表单名称不能为空'), lengthBetween(2, 50, '长度在 2 到 50 ')],
      channel: required('渠道不能为空', 'change'),
      shotType: required('客资类型不能为空', 'change'),
      nameCode: required('姓名不能为空'),
      mobileCode: required('手机号不能为空'),
    },
    check: ({ channel }) =>
      onlyRedBook && channel[1] && !isRedBook(channel) ? '小红书表单的渠道必须是小红书' : undefined,
    save: ({ channel, ...form }) => saveOnlineForm({ ...form, channelId: channel[1] }),
    okText: '添加成功',
    list,
  })

  const turn = (form: OnlineForm, status: number) => saveFormStatus(form, status).finally(list.refresh)

  const copyAddress = ({ postUrl }: OnlineForm) =>
    navigator.clipboard.writeText(postUrl).then(
      () => toast.success('复制成功'),
      () => toast.error('复制失败'),
    )

  const remove = (form: OnlineForm) =>
    runAction({ ask: '确定要删除吗', send: () => deleteForm(form), okText: '删除成功', after: list.reload })

  return { list, dialog, turn, copyAddress, remove }
}
