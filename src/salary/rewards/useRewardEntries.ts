import { useDictionary } from '@/core/fields'
import { costType } from '@facts/codes'
import { addEntry, deleteEntry, loadEntries, rewardTypes } from './rewards.api'

const entriesOf = (type: number, what: string, title: string) =>
  useDictionary({
    load: () => loadEntries(type),
    remove: deleteEntry,
    removesAtOnce: true,
    add: { prompt: what, title, invalid: '请输入添加内容', send: (name) => addEntry(type, name) },
  })

/** What the store rewards and punishes, and which costs that belongs to. */
export function useRewardEntries() {
  const { reward, penalty } = rewardTypes.codes
  const reasons: Record<number, ReturnType<typeof useDictionary>> = {
    [reward]: entriesOf(reward, '奖励原因', '添加奖励原因'),
    [penalty]: entriesOf(penalty, '奖罚原因', '添加处罚原因'),
  }
  const costs = entriesOf(costType, '费用归属', '添加费用归属')
  return { reasons, costs }
}
export type RewardEntries = ReturnType<typeof useRewardEntries>
