import { expect, test } from 'vitest'
import { signedInUser } from '@/common/session'
import { hasUnsavedWork } from '@/core/unsavedWork'
import { demoOrder } from '@test/orders'
import { chooseFiles, field, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { ClosedDialog, useStubs } from '@test/stubs'
import { marketingScreens } from '../routes'

// it fetches the picture that it cuts
useStubs({ CropDialog: ClosedDialog })

const toast = () => toasts().at(-1)
function banners() {
  const items = [...document.querySelectorAll('.el-form-item')]
  return items.find(({ textContent }) => textContent!.startsWith('轮播图'))!.querySelectorAll('.picture').length
}

test('a preview for the next customer has nothing of the last one', async () => {
  const studio = openStudio()
  const { records } = studio
  const activities = records.collection('activities')
  const last = activities.where({ storeId: 1, activityType: 10 })[0]!
  const { id: orderId } = demoOrder(records, 'designed')
  const photos = records.collection('photos')
  const own = photos.where({ orderId: last.preOrderId, status: 2 }).slice(0, 3)
  for (const photo of own) photos.insert({ ...photo, id: undefined, orderId, growNum: 1, inCloud: true })

  const phone = '13700001234'
  const route = `/foresightEdit?orderId=${orderId}&shootingTimes=1&phone=${phone}&name=顾盼`
  const { at, router } = await openScreen(marketingScreens, { route })
  expect(field('用户手机号').value).toBe(phone)
  expect(banners()).toBe(0)
  await press('第 2 张照片')
  await press('第 1 张照片')
  await press('第 2 张照片')
  expect(banners()).toBe(1)
  await type('分享标题', '顾盼的成长照')
  await press('立即创建')
  await expect.poll(at).toBe('/activityList')
  const made = activities.all().at(-1)!
  expect(made).toMatchObject({ userPhone: phone, preOrderId: orderId, preGrowNum: 1, shareTitle: '顾盼的成长照' })
  expect(made.id).not.toBe(last.id)
  expect(made.form.bannerInfos).toHaveLength(1)
  expect(made.shareIco).toBe((made.form.bannerInfos as { bannerUrl: string }[])[0]!.bannerUrl)

  // the next one begins anew, with the next customer
  await router.push('/foresightEdit')
  await expect.poll(() => field('用户手机号').value).toBe('')
  expect(field('分享标题').value).toBe('')
})

test('whoever sees only the ends of a phone makes a preview for the whole one', async () => {
  const { records } = openStudio()
  const [made] = records.collection('activities').where({ storeId: 1, activityType: 10, deletedAt: '' })
  const { preOrderId, preGrowNum, userPhone } = made!
  const phone = userPhone.replace(/(?<=^.{3}).{4}/, '****')
  const route = `/foresightEdit?orderId=${preOrderId}&shootingTimes=${preGrowNum}&phone=${phone}`
  await openScreen(marketingScreens, { route })
  await expect.poll(() => field('用户手机号').value).toBe(userPhone)
})

test('whoever may not read phones makes a preview for the customer of the order all the same', async () => {
  const { records } = openStudio()
  const activities = records.collection('activities')
  const [made] = activities.where({ storeId: 1, activityType: 10, deletedAt: '' })
  const { preOrderId, preGrowNum, userPhone } = made!
  records.collection('clerks').patch(signedInUser().clerkId, { isRead: 0 })
  await openScreen(marketingScreens, { route: `/foresightEdit?orderId=${preOrderId}&shootingTimes=${preGrowNum}` })
  await expect.poll(() => field('用户手机号').value).toMatch(/^\d{3}\*{4}\d{4}$/)
  await press('第 1 张照片')
  await type('分享标题', '成长照')
  await press('立即创建')
  expect(activities.all().at(-1)).toMatchObject({ shareTitle: '成长照', preOrderId, userPhone })

  // a stored activity would stay with its former customer
  await openScreen(marketingScreens, { route: `/foresightEdit?activityId=${made!.id}` })
  await press('选择订单')
  const rows = () => [...document.querySelectorAll('.el-dialog .grid-row')]
  await expect.poll(() => rows().length).toBeGreaterThan(1)
  rows()
    .at(-1)!
    .querySelector('td')!
    .dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await expect.poll(() => field('用户手机号').value).toBe('')
})

test('photos are ticked while a picture is on its way, and the cover that was cut stays', async () => {
  const studio = openStudio()
  const activities = studio.records.collection('activities')
  const { id, form, userPhone } = activities.where({ storeId: 1, activityType: 10, deletedAt: '' })[0]!
  const bannerInfos = (form.bannerInfos as object[]).slice(0, 2)
  activities.patch(id, { form: { ...form, bannerInfos }, shareIco: '/cut.jpg', userPhone: '' })
  await openScreen(marketingScreens, { route: `/foresightEdit?activityId=${id}` })
  await expect.poll(() => field('用户手机号').value).toBe(userPhone)
  expect(hasUnsavedWork()).toBe(false)

  const arrive = studio.hold(/cloudStorage/)
  await chooseFiles('轮播图', new File([new Uint8Array(100 * 1024)], '合影.jpg', { type: 'image/jpeg' }))
  await press('第 1 张照片')
  expect(banners()).toBe(2)
  await arrive()
  const saved = () => activities.find(id)!
  await expect.poll(() => document.querySelectorAll('.sending').length).toBe(0)
  await press('立即保存')
  expect(saved()).toMatchObject({ shareIco: '/cut.jpg', userPhone })
  expect(saved().form.bannerInfos).toEqual([bannerInfos[1], { bannerUrl: expect.stringContaining('x-oss-process') }])
})

test('a cover that was uploaded stays when the first photo is ticked', async () => {
  const { records, sent } = openStudio()
  const [made] = records.collection('activities').where({ storeId: 1, activityType: 10, deletedAt: '' })
  await openScreen(marketingScreens, { route: `/foresightEdit?orderId=${made!.preOrderId}&shootingTimes=1` })
  await expect.poll(() => field('用户手机号').value).toBe(made!.userPhone)
  await chooseFiles('分享封面', new File(['封面'], '封面.jpg', { type: 'image/jpeg' }))
  await press('第 1 张照片')
  await type('分享标题', '成长照')
  await press('立即创建')
  expect(sent('pre/activity/save')).toMatchObject([{ shareIco: expect.stringContaining('/stored/') as string }])
})

test('an activity is saved once, with the cover that was on its way and is then cut', async () => {
  const { records, sent, hold } = openStudio()
  const [made] = records.collection('activities').where({ storeId: 1, activityType: 10, deletedAt: '' })
  await openScreen(marketingScreens, { route: `/foresightEdit?orderId=${made!.preOrderId}&shootingTimes=1` })
  await expect.poll(() => field('用户手机号').value).toBe(made!.userPhone)
  const arrive = hold(/upload/)
  await chooseFiles('分享封面', new File(['封面'], '封面.jpg', { type: 'image/jpeg' }))
  await press('第 1 张照片')
  await type('分享标题', '成长照')
  await press('立即创建')
  await press('立即创建')
  expect(sent('pre/activity/save')).toEqual([])
  await arrive()
  const cover = { shareIco: expect.stringContaining('/stored/') as string }
  await expect.poll(() => sent('pre/activity/save')).toMatchObject([cover])
})

test('another order takes the pictures of the last customer away, and brings her phone', async () => {
  const studio = openStudio()
  const { id, form, userPhone } = studio.records
    .collection('activities')
    .where({ storeId: 1, activityType: 10, deletedAt: '' })[0]!
  await openScreen(marketingScreens, { route: `/foresightEdit?activityId=${id}` })
  await expect.poll(banners).toBe((form.bannerInfos as object[]).length)
  await press('选择订单')
  const rows = () => [...document.querySelectorAll('.el-dialog .grid-row')]
  await expect.poll(() => rows().length).toBeGreaterThan(1)
  const other = rows().find(({ textContent }) => !textContent!.includes(userPhone))!
  const phone = [...other.children].map(({ textContent }) => textContent.trim()).find((text) => /^1\d{10}$/.test(text))
  other.querySelector('td')!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await expect.poll(banners).toBe(0)
  expect(field('用户手机号').value).toBe(phone)
})

test('a film says what is missing, and another one is opened only when the user gives the first up', async () => {
  const { records, router } = await openScreen(marketingScreens, { route: '/sidelightsEdit' })
  await type('用户手机号', '1380000')
  await press('立即创建')
  await expect.poll(toast).toBe('请输入正确的手机号')
  await type('用户手机号', '13800001111')
  await type('分享标题', '拍摄花絮')
  await press('立即创建')
  await expect.poll(toast).toBe('请上传封面图')
  const film = records.collection('activities').where({ storeId: 1, activityType: 12 })[0]!
  await router.push(`/sidelightsEdit?id=${film.id}`)
  await pressInBox('确定')
  await expect.poll(() => field('用户手机号').value).toBe(film.userPhone)
})

test('music that was switched off since is taken away', async () => {
  const { records } = openStudio()
  const activities = records.collection('activities')
  const { id, form } = activities.where({ storeId: 1, activityType: 11, deletedAt: '' })[0]!
  activities.patch(id, { form: { ...form, bgmType: 9, backgroundMusic: '/gone.mp3' } })
  await openScreen(marketingScreens, { route: `/hupeng?id=${id}` })
  await press('清空背景音乐')
  expect(document.querySelector('audio')).toBeNull()
  await press('立即保存')
  expect(activities.find(id)!.form.backgroundMusic).toBeFalsy()
})

test('a group buy is saved twice as one, and says what its prices lack', async () => {
  const { records, sent } = await openScreen(marketingScreens, { route: '/activityList' })
  const title = '周岁抓周体验日'
  await press('编辑', rowOf(title))
  await expect.poll(() => field('分享标题').value).toBe(title)
  await type('预付金额', '1200')
  await press('保存并预览')
  expect(toast()).toBe('原价必须大于或等于预付金额')
  await type('预付金额', '299')
  await press('保存并预览')
  expect(toast()).toBe('保存成功')
  const [activity] = records.collection('activities').where({ storeId: 1, shareTitle: title })
  expect(activity!.form).toMatchObject({ activityPrice: '299', isRedPacket: 1 })
  const [first] = sent('activityinfo/save') as { activityStime: string }[]
  expect(first).toMatchObject({ id: activity!.id, activityStime: activity!.activityStime })
})
