import { erpApi } from '@/common/apis'
import { runAction, useList, useSingleSave } from '@/core/blocks'
import { askText } from '@/core/feedback'
import { mapData } from '@/core/request'

const dictType = 5
/** What cards do is no collection, though the dictionary lists it. */
const ofCards = ['会员充值', '会员卡扣']

async function loadOwnKinds() {
  const result = await erpApi.post<{ id: number | string; value: string }[]>('product/dict/getData', undefined, {
    getData: { dictType, code: 'RECEIVABLES_TYPE' },
  })
  return mapData(result, (kinds) =>
    (kinds ?? [])
      .filter(({ value }) => !ofCards.includes(value))
      .map(({ id, value }) => ({ value: Number(id), label: value })),
  )
}

/** The kinds of collection that a store keeps beside the usual ones: `<CollectionForm :kinds :add-kind>`. */
export function useOwnKinds() {
  const kinds = useList(loadOwnKinds)

  const adding = useSingleSave<string>()
  async function add() {
    const value = (await askText('添加收款类型', (text) => text.trim() !== '' || '请输入收款类型'))?.trim()
    if (!value) return
    const send = () => adding.save(value, () => erpApi.post('product/dict/add', { dictType: String(dictType), value }))
    await runAction({ send, okText: true, after: kinds.reload })
  }

  return { kinds, add }
}
