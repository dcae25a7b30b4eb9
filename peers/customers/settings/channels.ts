import { inGroup, own } from '../../common/organisation/access'
import { shareWithStores } from '../../common/sharing'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { flagOf, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { ownChannel, type Channel } from '../choices'
import { bySort, gone } from './common'
import { settingsPage } from './menu'

function channelRow({ collection }: Studio, { exploiterId, ...channel }: Readonly<Channel>) {
  const developer = collection('clerks').find(exploiterId)
  return { ...channel, exploiter_id: developer?.id ?? null, exploiterName: developer?.name ?? null }
}

function saveChannel(call: Call<Partial<Channel>>) {
  const { collection, store, body } = call
  const channels = collection('channels')
  const stored = own(call, 'channels', body.id)
  if (body.id && !stored) return gone()
  if (!/^([1-9]\d{0,3})?$/.test(String(body.sort ?? ''))) return refuse('排序须为 1 到 9999 的整数')
  const sort = Number(body.sort) || ('' as const)
  const status = flagOf(body.status ?? 1)
  // a row's switch or order number
  if (stored && body.channelName === undefined)
    return ok(channels.patch(stored.id, 'status' in body ? { status } : { sort }))

  const channelName = body.channelName?.trim()
  if (!channelName) return refuse('渠道不能为空')
  if (channelName.length < 2 || channelName.length > 50) return refuse('长度在 2 到 50 个字符')
  const parentId = stored?.parentId ?? Number(body.parentId ?? 0)
  const bigClass = own(call, 'channels', parentId)
  if (parentId && bigClass?.parentId !== 0) return refuse('渠道大类不存在')
  if (channels.where({ storeId: store.id, parentId, channelName }).some(({ id }) => id !== stored?.id)) {
    return refuse(`“${channelName}”已存在`)
  }
  const developer = collection('clerks').find(body.exploiterId)
  if (body.exploiterId && !(developer && inGroup(call, developer.storeId))) return refuse('开发人不存在')
  const channelType = (stored ?? bigClass)?.channelType ?? ownChannel
  const fields = { parentId, channelName, sort, status, channelType, exploiterId: developer?.id ?? 0 }
  return ok(channels.save({ ...fields, id: stored?.id, storeId: store.id }))
}

/** Puts a channel into another store, below the big class of the same name. */
function copyChannel({ collection }: Studio, channel: Readonly<Channel>, storeId: number, status: number) {
  const channels = collection('channels')
  const twinOf = ({ channelName }: Readonly<Channel>, parentId: number) =>
    channels.where({ storeId, parentId, channelName })[0]
  const copy = (original: Readonly<Channel>, fields: Partial<Channel>) =>
    channels.insert({ ...original, ...fields, id: undefined, storeId, exploiterId: 0 })
  const bigClass = channels.find(channel.parentId)
  const parentId = bigClass ? (twinOf(bigClass, 0) ?? copy(bigClass, { status: 1 })).id : 0
  if (twinOf(channel, parentId)) return `渠道“${channel.channelName}”已存在`
  copy(channel, { parentId, status })
}

export function deleteChannel(call: Call<unknown>, channelId: unknown) {
  const { collection } = call
  const channel = own(call, 'channels', channelId)
  if (!channel) return gone()
  const { id } = channel
  if (channel.channelType !== ownChannel) return refuse('系统渠道不能删除')
  if (collection('channels').where({ parentId: id }).length)
    return refuse('该大类渠道下存在二级渠道，请先删除二级渠道!')
  if (collection('customers').where({ channelId: id }).length) return refuse('该渠道下存在客资，请先进行客资渠道转移!')
  if (collection('onlineForms').where({ channelId: id }).length) return refuse('还有表单在使用该渠道，请先修改表单')
  collection('channels').remove(id)
  return ok(null, '删除成功')
}

export const channelEndpoints = [
  route('post', 'channel/list', settingsPage, (call) => {
    const { collection, store, body } = call
    const channels = collection('channels').where({ storeId: store.id, parentId: Number(body.parentId ?? 0) })
    return ok(
      pageOf(
        channels.toSorted(bySort).map((channel) => channelRow(call, channel)),
        body,
      ),
    )
  }),
  route('post', 'channel/save', settingsPage, saveChannel),
  route('get', 'channel/delete/:id', settingsPage, (call) => deleteChannel(call, call.params.id)),
  route<{ storeIds?: unknown[]; channels?: { id: number }[]; status?: number }>(
    'post',
    'channel/sync',
    settingsPage,
    (call) => {
      const { storeIds = [], channels = [], status } = call.body
      const chosen = channels.flatMap(({ id }) => own(call, 'channels', id) ?? [])
      if (!chosen.length) return refuse('请选择共享渠道')
      return ok(
        shareWithStores(call, storeIds, chosen, (channel, { id }) => copyChannel(call, channel, id, flagOf(status))),
      )
    },
  ),
]
