import { expect, test } from 'vitest'
import { flip, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import CollectClasses from './CollectClasses.vue'

test('classes are added, moved past those in sight, switched and deleted', async () => {
  const { records, sent } = await openScreen(CollectClasses, { beyond: ['orderCollect/sortClassify'] })
  const names = () =>
    records
      .collection('collectClasses')
      .where({ storeId: 1 })
      .toSorted((one, other) => one.sort - other.sort)
      .map(({ classifyName }) => classifyName)
  const classOf = (classifyName: string) => records.collection('collectClasses').where({ classifyName })[0]!

  await press('添加收藏分类')
  await press('确定')
  expect(toasts().at(-1)).toBe('分类名称不能为空！')
  await type('分类名称', '喜欢的道具')
  await press('确定')
  await press('上移', rowOf('喜欢的道具'))
  expect(names()).toEqual(['想拍的风格', '喜欢的服装', '场景参考', '喜欢的道具', '去年的活动'])

  await type('请输入分类名称', '喜欢')
  await press('查询')
  await press('上移', rowOf('喜欢的道具'))
  expect(names()).toEqual(['想拍的风格', '喜欢的道具', '喜欢的服装', '场景参考', '去年的活动'])

  // a colleague has renamed it meanwhile
  records.collection('collectClasses').patch(classOf('喜欢的服装').id, { classifyName: '喜欢的衣服' })
  await flip(rowOf('喜欢的服装'))
  expect(classOf('喜欢的衣服')).toMatchObject({ status: 0 })
  expect(sent<{ status: number }[]>('updClassify').at(-1)).toMatchObject([{ status: 0 }])

  await press('删除', rowOf('喜欢的道具'))
  await pressInBox('删除')
  expect(names()).not.toContain('喜欢的道具')
})
