import { computed, ref, watch } from 'vue'
import { channelTree } from '@/common/channels'
import type { PickedPerson } from '@/common/staff'
import { lossOfAll, reloadOptions, runDelete, useFormDialog, usePagedList, type Loss } from '@/core/blocks'
import { lengthBetween, required } from '@/core/helpers/texts'
import { searchChoices } from '../../choices'
import { sortRule } from '../../dictionaries/definitions'
import { customersWith } from '../sparing'
import {
  changeChannel,
  deleteChannel,
  loadChannels,
  loadWaitingCustomers,
  saveChannel,
  type Channel,
  type ChannelForm,
} from './channels.api'

const blank = (): ChannelForm => ({ channelName: '', parentId: 0, sort: '', status: 1 })
const formOf = ({ id, channelName, parentId, sort, status }: Channel): ChannelForm => ({
  id,
  channelName,
  parentId,
  sort,
  status,
})
const rulesOf = (name: string) => ({ channelName: [required(`${name}不能为空`), lengthBetween(2, 50)], sort: sortRule })

/** What has to move before a channel goes. */
async function contentsOf({ id }: Channel): Loss {
  const looks = await Promise.all([
    loadChannels({ parentId: id, pageNumber: 1, pageSize: 10 }),
    loadWaitingCustomers(id),
  ])
  const [isFull, hasCustomers] = looks.map((found) => found.ok && Boolean(found.data?.content?.length))
  const reason = isFull
    ? '该大类渠道下存在二级渠道，请先删除二级渠道!'
    : hasCustomers && '该渠道下存在客资，请先进行客资渠道转移!'
  return lossOfAll(looks, reason ?? false)
}

export function useChannelList() {
  const bigClasses = usePagedList({ load: (page) => loadChannels({ ...page, parentId: 0 }), size: 9999 })
  const chosenId = ref<number>()
  const bigClass = computed(() => bigClasses.rows.find(({ id }) => id === chosenId.value) ?? bigClasses.rows[0])
  const list = usePagedList({
    load: (page) => loadChannels({ ...page, parentId: bigClass.value!.id }),
    when: () => bigClass.value,
    about: () => bigClass.value?.id,
  })

  // a big class stays chosen wherever it is sorted to
  watch(
    () => bigClass.value?.id,
    (id) => (chosenId.value = id),
  )

  async function reload() {
    await bigClasses.refresh()
    if (bigClass.value) await list.refresh()
  }
  const changed = () => Promise.all([reload(), reloadOptions(channelTree, searchChoices)])

  const bigClassDialog = useFormDialog<ChannelForm, Channel>({
    blank,
    fromRow: formOf,
    check: ({ sort }) => (sort === 0 ? '排序为大于0的整数' : undefined),
    rules: rulesOf('渠道大类'),
    save: saveChannel,
    okText: (row) => (row ? '修改大类成功' : '新增大类成功'),
    list: bigClasses,
    saved: changed,
  })

  const dialog = useFormDialog<ChannelForm & { developers: PickedPerson[] }, Channel>({
    blank: () => ({ ...blank(), developers: [] }),
    fromRow: (row) => ({
      ...formOf(row),
      developers: row.exploiter_id && row.exploiterName ? [{ clerkId: row.exploiter_id, name: row.exploiterName }] : [],
    }),
    rules: rulesOf('渠道'),
    save: ({ developers, ...form }, row) =>
      saveChannel({
        ...form,
        exploiterId: developers[0]?.clerkId,
        searchclerkId: row?.exploiterName ? String(row.exploiter_id) : '',
      }),
    okText: '成功',
    list,
    saved: changed,
  })

  async function change({ id }: Channel, fields: Parameters<typeof changeChannel>[1]) {
    const result = await changeChannel(id, fields)
    if (result.ok) void changed()
    return result
  }

  async function remove(item: Channel) {
    const isDeleted = await runDelete({
      ask: `确定删除“${item.channelName}”吗？`,
      rule: () => contentsOf(item),
      loss: () => customersWith(item.channelName, { channelIdList: [item.id] }),
      send: () => deleteChannel(item.id),
      okText: '成功',
      after: changed,
    })
    if (isDeleted) bigClassDialog.drop()
  }

  return { bigClasses, chosenId, bigClass, list, bigClassDialog, dialog, change, remove }
}
