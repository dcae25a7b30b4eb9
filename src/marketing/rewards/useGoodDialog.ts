import { reloadOptions, useFormDialog, type List } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { allGoods, blankGood, loadGoods, saveGood, type GoodForm, type RewardGood } from './rewardGoods.api'

const formOf = ({ name, url, productCount }: RewardGood): GoodForm => ({ name, url, productCount })

/** The good may be on another page of the list by now. */
const read = async (row: RewardGood) =>
  mapData(
    await loadGoods({ pageNumber: 1, pageSize: 10_000 }),
    ({ content }) => content.filter(({ id }) => id === row.id).map(formOf)[0],
  )

/** Adds and edits reward goods: on the screens of the goods, and on the way in an activity's tiers. Shown by `GoodDialog`. */
export const useGoodDialog = (list: Pick<List<object>, 'rows' | 'failed' | 'loading' | 'reload'>, what = '商品') =>
  useFormDialog({
    blank: blankGood,
    fromRow: formOf,
    read,
    labels: { name: `${what}名称`, url: `${what}图片`, productCount: `${what}数量` },
    rules: {
      name: required(`请输入${what}名称`),
      url: required(`请选择上传${what}图片`, 'change'),
      productCount: required(`请输入${what}数量`),
    },
    check: ({ productCount }, row) =>
      row && Number(productCount) < Math.min(row.receiveCount, row.productCount)
        ? `该${what}已领取 ${row.receiveCount} 件，数量不能更少`
        : undefined,
    save: (form, row) => saveGood(form, row?.id),
    okText: '已添加成功！',
    list,
    saved: () => reloadOptions(allGoods),
  })
