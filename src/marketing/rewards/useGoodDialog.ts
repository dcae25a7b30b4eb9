import { reloadOptions, takeInChanges, useFormDialog, type List } from '@/core/blocks'
import { mapData, notSent } from '@/core/request'
import { required } from '@/core/helpers/texts'
import { allGoods, blankGood, loadGoods, saveGood, type GoodForm, type RewardGood } from './rewardGoods.api'

const formOf = ({ name, url, productCount }: RewardGood): GoodForm => ({ name, url, productCount })

/** Saves a good without taking back what a colleague has changed since it was listed: they put more of it up, say. */
async function change(form: GoodForm, row: RewardGood, what: string) {
  const read = async () =>
    mapData(await loadGoods({ pageNumber: 1, pageSize: 10_000 }), ({ content }) =>
      formOf(content.find(({ id }) => id === row.id) ?? row),
    )
  const labels = { name: `${what}名称`, url: `${what}图片`, productCount: `${what}数量` }
  const taken = await takeInChanges({ was: formOf(row), mine: { ...form }, read, labels })
  return taken ? saveGood(taken.mine, row.id) : notSent
}

/** Adds and edits reward goods: on the screens of the goods, and on the way in an activity's tiers. Shown by `GoodDialog`. */
export const useGoodDialog = (list: Pick<List<object>, 'rows' | 'failed' | 'loading' | 'reload'>, what = '商品') =>
  useFormDialog({
    blank: blankGood,
    fromRow: formOf,
    rules: {
      name: required(`请输入${what}名称`),
      url: required(`请选择上传${what}图片`, 'change'),
      productCount: required(`请输入${what}数量`),
    },
    save: (form, row) => (row ? change(form, row, what) : saveGood(form)),
    okText: '已添加成功！',
    list,
    saved: () => reloadOptions(allGoods),
  })
