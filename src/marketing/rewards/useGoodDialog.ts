import { reloadOptions, useFormDialog, type List } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { allGoods, blankGood, saveGood, type RewardGood } from './rewardGoods.api'

/** Adds and edits reward goods: on the screens of the goods, and on the way in an activity's tiers. Shown by `GoodDialog`. */
export const useGoodDialog = (list: Pick<List<object>, 'rows' | 'failed' | 'loading' | 'reload'>, what = '商品') =>
  useFormDialog({
    blank: blankGood,
    fromRow: ({ name, url, productCount }: RewardGood) => ({ name, url, productCount }),
    rules: {
      name: required(`请输入${what}名称`),
      url: required(`请选择上传${what}图片`, 'change'),
      productCount: required(`请输入${what}数量`),
    },
    save: (form, row) => saveGood(form, row?.id),
    okText: '已添加成功！',
    list,
    saved: () => reloadOptions(allGoods),
  })
