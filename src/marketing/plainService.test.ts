import { expect, test } from 'vitest'
import { activityKinds } from '@/common/activities'
import { chooseFiles, field, press, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { ClosedDialog, useStubs } from '@test/stubs'
import type { Tier } from './editor/activityForm'
import { marketingScreens } from './routes'

// it fetches the picture that it cuts
useStubs({ CropDialog: ClosedDialog })

/** A studio whose services tell no more than they have to. */
function openPlain() {
  const studio = openStudio()
  const activities = studio.records.collection('activities')
  const activityOf = (kind: keyof typeof activityKinds.codes) =>
    activities.where({ storeId: 1, activityType: activityKinds.codes[kind], deletedAt: '' })[0]!
  return { ...studio, activities, activityOf }
}

test('a new activity takes the last one’s tiers over, but not what the service keeps them by', async () => {
  const { activities, sent } = openPlain()
  for (const { id, form } of activities.all()) {
    const kept = ((form.friendRightsList ?? []) as Tier[]).map((tier, place) => ({
      ...tier,
      id: place + 1,
      inviterPersonNum: Number(tier.inviterPersonNum),
    }))
    activities.patch(id, { form: { ...form, friendRightsList: kept } })
  }
  await openScreen(marketingScreens, { route: '/hupeng' })
  await expect.poll(() => field('门店名称').value).not.toBe('')
  await press('立即创建')
  await expect.poll(() => toasts().at(-1)).toBe('保存成功')
  const tier = { inviterPersonNum: expect.any(String) as string, productIds: expect.any(String) as string }
  expect(sent<{ friendRightsList: Tier[] }>('saveActivity')[0]!.friendRightsList).toEqual([tier, tier])
})

test('a group buy gets its pictures, and changes the activity that was opened', async () => {
  const { activities, activityOf } = openPlain()
  const { id, shareTitle } = activityOf('groupBuy')
  const before = activities.all().length
  await openScreen(marketingScreens, { route: `/activityEdit?activityType=1&activityId=${id}` })
  await expect.poll(() => field('分享标题').value).toBe(shareTitle)
  await chooseFiles('活动图片', new File(['合影'], '合影.jpg', { type: 'image/jpeg' }))
  await press('立即保存')
  await expect.poll(() => toasts().at(-1)).toBe('保存成功')
  expect(activities.all()).toHaveLength(before)
  expect(JSON.stringify(activities.find(id)!.form.bannerUrl)).toContain('/stored/')
})

test.each(['enrolment', 'pictures', 'flashSale'] as const)('an edited activity stays of its kind: %s', async (kind) => {
  const { records, activityOf, sent } = openPlain()
  const { id, shareTitle, activityType } = activityOf(kind)
  await openScreen(marketingScreens, { route: '/activityList' })
  await press('编辑', rowOf(shareTitle))
  await expect.poll(() => field('分享标题').value).toBe(shareTitle)
  await type('分享标题', '换个名字')
  await press('保存并预览')
  await press('立即保存')
  const saved = expect.objectContaining({ id, activityType: String(activityType), shareTitle: '换个名字' }) as object
  expect(sent('activityinfo/save')).toEqual([saved, saved])
  expect(records.collection('activities').find(id)).toMatchObject({ shareTitle: '换个名字', activityType })
})

test('a sign-up is found by its phone, and audited', async () => {
  const { records } = openPlain()
  const [lead] = records.collection('signUps').where({ auditStatus: 0, storeId: 1 })
  await openScreen(marketingScreens, { route: '/entryForm' })
  await type('请输入姓名/手机号', lead!.phone)
  await press('查询')
  await press('审核', rowOf(lead!.phone))
  await press('确定')
  expect(records.collection('signUps').find(lead!.id)!.auditStatus).toBe(1)
})
