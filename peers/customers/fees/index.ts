import { outOfReach, reach } from '../../common/organisation/access'
import type { Page } from '../../common/page'
import { dayAfter, daysBetween, today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { amountOf, cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { spreadsheet } from '../../kernel/spreadsheet'
import { channelTreeOf } from '../choiceEndpoints'
import type { FeeRowSetting } from './records'

export const channelFeesPage = {
  directory: '客资',
  name: '渠道费用',
  url: '/freeChannel',
  key: '', // its flag is `_channelFee_edit`
  roles: ['网销', '财务'],
  buttons: { channelFee_edit: '填写费用' },
} satisfies Page
const needs = channelFeesPage.url

interface FeeQuery {
  storeId?: number
  year?: string
  month?: string
  channelIdList?: number[]
}

/** None for what is no month. */
function daysOf({ year, month }: FeeQuery) {
  const first = `${year}-${String(month).padStart(2, '0')}-01`
  if (!/^\d{4}-(0[1-9]|1[0-2])-01$/.test(first)) return []
  return daysBetween(first, dayAfter(30, first)).filter((day) => day.startsWith(first.slice(0, 7)))
}

function monthOf({ collection, clerk, body }: Call<FeeQuery>, storeId: number) {
  const days = daysOf(body)
  return channelTreeOf({ collection }, storeId)
    .flatMap(({ subList }) => subList ?? [])
    .filter(({ id }) => !body.channelIdList?.length || body.channelIdList.includes(id))
    .map(({ id: channelId, name: channelName }) => {
      const fees = days.map((day) => collection('channelFees').where({ channelId, day })[0]?.amount ?? null)
      const isVisible = collection('feeRowSettings').where({ clerkId: clerk.id, rowId: channelId })[0]?.isVisible ?? 1
      return { channelId, channelName, total: yuan(sumOf(fees, cents)), fees, isVisible }
    })
}

const ofMonth = (
  path: string,
  answer: (rows: ReturnType<typeof monthOf>, days: string[]) => Response | ReturnType<typeof ok>,
) =>
  route<FeeQuery>('post', path, needs, (call) => {
    const store = reach(call, call.body.storeId)
    const days = daysOf(call.body)
    if (!store) return outOfReach()
    return days.length ? answer(monthOf(call, store.id), days) : refuse('请选择月份')
  })

export const channelFeeEndpoints = [
  // the page reads a row's fields by their order
  ofMonth('channel/fee/list', (rows) =>
    ok(
      rows.map(({ channelId, channelName, total, fees, isVisible }) => ({
        channelId,
        channelName,
        channelFee: total,
        ...Object.fromEntries(fees.map((fee, index) => [`day${index + 1}`, fee])),
        isVisible,
      })),
    ),
  ),
  ofMonth('channel/fee/list/export', (rows, days) =>
    spreadsheet([
      ['渠道分类', '总计费用', ...days.map((_, index) => `${index + 1}日`)],
      ...rows.filter(({ isVisible }) => isVisible).map(({ channelName, total, fees }) => [channelName, total, ...fees]),
    ]),
  ),

  route<FeeQuery & { channelId?: number; day?: number; channelFee?: string }>(
    'post',
    'channel/fee/save',
    '_channelFee_edit',
    (call) => {
      const { collection, body } = call
      const store = reach(call, body.storeId)
      const channel = collection('channels').find(body.channelId)
      const day = daysOf(body)[Number(body.day) - 1]
      const amount = amountOf(body.channelFee)
      if (!store) return outOfReach()
      if (channel?.storeId !== store.id || !channel.parentId) return refuse('该渠道已被删除')
      if (!day) return refuse('日期不正确')
      const key = { channelId: channel.id, day }
      if (amount === undefined || amount >= 10_000_000) return refuse('费用应为小于一千万的金额')
      if (amount) collection('channelFees').upsert(key, { storeId: store.id, amount })
      else collection('channelFees').removeWhere(key)
      return ok(null, '保存成功')
    },
  ),

  route('get', 'channel/fee/row/list', needs, ({ collection, clerk }) =>
    ok(collection('feeRowSettings').where({ clerkId: clerk.id })),
  ),
  route<{ rowList?: FeeRowSetting[] }>('post', 'channel/fee/row/save', needs, ({ collection, clerk, body }) => {
    for (const { rowId, isVisible } of body.rowList ?? []) {
      collection('feeRowSettings').upsert({ clerkId: clerk.id, rowId }, { isVisible: isVisible ? 1 : 0 })
    }
    return ok()
  }),
]

/** What a channel costs on a usual day, and on every how manieth day it does. */
const usualFees = { 美团: [120, 1], 大众点评: [80, 1], 抖音: [260, 2], 小红书: [150, 3], 商场展位: [800, 14] } as const

export function seedChannelFees({ collection }: Studio) {
  const days = daysBetween(dayAfter(-45), today())
  for (const [channelName, [usual, every]] of Object.entries(usualFees)) {
    for (const { id: channelId, storeId } of collection('channels').where({ channelName })) {
      for (const [turn, day] of days.toReversed().entries()) {
        const amount = usual + ((turn * 7 + channelId) % 9) * 4.5
        if (storeId < 3 && turn % every === 0) collection('channelFees').insert({ storeId, channelId, day, amount })
      }
    }
  }
}
