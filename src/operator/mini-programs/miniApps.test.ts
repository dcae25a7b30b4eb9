import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  dialog,
  field,
  formErrors,
  opens,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import { openStudio } from '@test/studio'
import MiniAppManagement from './MiniAppManagement.vue'
import { blankPrivacy, readPrivacy } from './stepForms'

/** Nothing of a mini-program is known from the real services. */
const beyond = [1, 2, 3, 4, 5, 6].map((steps) => `weichat/miniapp${'/:'.repeat(steps)} data(*)`)
const open = () => openScreen(MiniAppManagement, { as: '平台运营', beyond })

test("a program's code is uploaded, audited and released; WeChat refuses what is out of turn", async () => {
  const { records } = await open()
  const app = records.collection('miniApps').where({ versionStatus: 4, accountStatus: 1 })[0]!
  await press('申请发布', rowOf(app.appId))
  expect(toasts().at(-1)).toContain('只有审核通过的版本才能发布')
  await press('上传代码', rowOf(app.appId))
  await opens('代码模板')
  await choose('代码模板', '2.4.0 预约页面改版', dialog())
  await press('确定')
  expect(cellsOf(app.appId)).toMatchObject({ 版本号: '2.4.0', 版本状态: '已提交代码' })
  await press('提交审核', rowOf(app.appId))
  await opens('审核页面1')
  await press('追加')
  expect(dialog()!.textContent.match(/审核页面/g)).toHaveLength(2)
  await press('删除', dialog())
  await press('确定')
  expect(cellsOf(app.appId).版本状态).toBe('代码审核中')
  records.collection('miniApps').patch(app.id, { submittedAt: '2026-01-01 00:00:00' })
  await press('查询')
  await press('申请发布', rowOf(app.appId))
  expect(cellsOf(app.appId).版本状态).toBe('发布成功')
})

test('batches need a choice, and are done for all of it or for none', async () => {
  const { records, sent } = await open()
  await press('批量发布')
  expect(toasts().at(-1)).toBe('请先选择需要进行批量操作的数据！')
  const [passed, other] = [3, 1].map((versionStatus) => records.collection('miniApps').where({ versionStatus })[0]!)
  await tick(passed!.appId, other!.appId)
  await press('批量发布')
  expect(sent('batch/release')).toEqual([{ miniAppIds: expect.arrayContaining([passed!.appId, other!.appId]) }])
  expect(records.collection('miniApps').find(passed!.id)!.versionStatus).toBe(3)
})

test("a guide without contact has the platform's, and keeps its texts; one that can't be read opens no form", async () => {
  const studio = openStudio({ as: '平台运营', beyond })
  const app = studio.records
    .collection('miniApps')
    .all()
    .find(({ privacyTexts }) => privacyTexts.length)!
  const ownerSetting = { contact_email: '', notice_method: '弹窗' } as never
  studio.records.collection('miniApps').patch(app.id, { ownerSetting })
  const guide = await readPrivacy(app.appId, blankPrivacy())
  expect(guide).toMatchObject({
    data: { ownerSetting: { notice_method: '弹窗', store_expire_timestamp: '30天' } },
  })
  expect(guide.ok && guide.data?.privacySettingList).toContainEqual(app.privacyTexts[0])

  await open()
  studio.cutOff(/query\/privacy\/setting/)
  await press('设置隐私保护', rowOf(app.appId))
  await settled()
  expect(dialog()).toBeUndefined()
})

test('a program without a guide gets one; where the service refuses to tell, only as the user says', async () => {
  const { records, answer, refuse, sent } = await open()
  const query = /query\/privacy\/setting/
  const app = records
    .collection('miniApps')
    .all()
    .find(({ privacyTexts }) => privacyTexts.length)!
  const end = answer(query, { code: 1, data: null })
  await press('设置隐私保护', rowOf(app.appId))
  await opens('联系邮箱')
  await type('联系QQ', '10001', dialog())
  const allow = refuse(query, '请稍后再试')
  await press('确定')
  await pressInBox('取消')
  expect([toasts().at(-1), sent(`set/user/privacy/setting/${app.appId}`), field('联系QQ', dialog()).value]).toEqual([
    '请稍后再试',
    [],
    '10001',
  ])
  allow()
  await press('确定')
  expect(sent(`set/user/privacy/setting/${app.appId}`)).toMatchObject([
    { privacyVer: 1, ownerSetting: { contact_qq: '10001', notice_method: '公告' }, privacySettingList: [] },
  ])

  end()
  refuse(query, '请稍后再试')
  await press('设置隐私保护', rowOf(app.appId))
  await pressInBox('取消')
  expect(dialog()).toBeUndefined()

  await press('设置隐私保护', rowOf(app.appId))
  await pressInBox('确定')
  await type('联系QQ', '10002', dialog())
  await press('确定')
  await pressInBox('确定')
  expect(sent(`set/user/privacy/setting/${app.appId}`).at(-1)).toMatchObject({ ownerSetting: { contact_qq: '10002' } })
})

test('what was typed stays, whichever version or template is chosen then; the rest is as that one has it', async () => {
  const { records, answer, sent } = await open()
  const app = records.collection('miniApps').where({ versionStatus: 1 })[0]!
  await press('设置隐私保护', rowOf(app.appId))
  await opens('联系邮箱')
  await type('联系QQ', '10001', dialog())
  await type('手机号', '用于联系您', dialog())
  await type('照片、视频', '用于交付', dialog())
  const privacyList = [
    { privacy_key: 'Album', privacy_text: '用于选片' },
    { privacy_key: 'Camera', privacy_text: '用于拍照' },
  ]
  const ownerSetting = { contact_qq: '10002', contact_weixin: 'developer' }
  answer(/query\/privacy\/setting/, { code: 1, data: { ownerSetting, privacyList, settingList: [] } })
  await choose('隐私版本', '开发版本', dialog())
  await press('确定')
  expect(sent(`set/user/privacy/setting/${app.appId}`)).toMatchObject([
    {
      privacyVer: 2,
      ownerSetting: { contact_qq: '10001', contact_weixin: 'developer' },
      privacySettingList: [{ privacy_key: 'Album', privacy_text: '用于交付' }, privacyList[1]],
    },
  ])

  await press('上传代码', rowOf(app.appId))
  await opens('代码模板')
  await type('版本描述', '修复登录', dialog())
  const templates = await optionsOf('代码模板')
  for (const template of templates.slice(0, 2)) await choose('代码模板', template, dialog())
  expect([field('版本描述', dialog()).value, field('版本号', dialog()).value]).toEqual([
    '修复登录',
    templates[1]!.split(' ')[0],
  ])
})

test('what was typed goes out, also where the guide that stands there can be read only later', async () => {
  const { records, answer, refuse, sent } = await open()
  const app = records.collection('miniApps').where({ versionStatus: 1 })[0]!
  await press('设置隐私保护', rowOf(app.appId))
  await opens('联系邮箱')
  await type('联系QQ', '10001', dialog())
  let allow = refuse(/privacy\/setting/, '请稍后再试')
  await choose('隐私版本', '开发版本', dialog())
  await pressInBox('确定')
  allow()
  const privacyList = [{ privacy_key: 'Address', privacy_text: '用于寄件' }]
  answer(/query\/privacy\/setting/, { code: 1, data: { privacyList } })
  await choose('隐私版本', '现网版本', dialog())
  await type('收货地址', '用于寄相册', dialog())
  allow = refuse(/privacy\/setting/, '请稍后再试')
  await press('确定')
  await pressInBox('确定')
  allow()
  await press('确定')
  expect(sent(`set/user/privacy/setting/${app.appId}`)[1]).toMatchObject({
    ownerSetting: { contact_qq: '10001' },
    privacySettingList: [{ privacy_text: '用于寄相册' }],
  })
})

test('a program without categories gets its first', async () => {
  const { records } = await open()
  const app = records.collection('miniApps').where({ versionStatus: 1 })[0]!
  records.collection('miniApps').patch(app.id, { categories: undefined })
  await press('设置类目', rowOf(app.appId))
  await opens('类目')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请填写类目'])
})

test('an enterprise gets its first program', async () => {
  const { records, sent } = await open()
  await press('快速注册')
  await opens('法人微信')
  await press('快速注册', dialog())
  await press('确定')
  await expect.poll(formErrors).toContain('请填写企业名称')
  expect(sent('register/save')).toEqual([])

  await choose('所属门店', '晨光影像滨江店', dialog())
  const form = { 企业名称: '滨江影像有限公司', 企业代码: '91330108MA27X', 法人微信: 'binjiang', 法人姓名: '江一帆' }
  for (const [label, text] of Object.entries(form)) await type(label, text, dialog())
  await chooseFiles('营业执照', new File(['licence'], 'licence.png', { type: 'image/png' }))
  await press('确定')
  expect(cellsOf('滨江影像有限公司')).toMatchObject({ 所属门店: '晨光影像滨江店', 状态: '等待法人确认' })
  expect(records.collection('appRegistrations').where({ name: '滨江影像有限公司' })).toHaveLength(1)
})

test('what a colleague has set of a program meanwhile stays; of one that is gone nothing is set', async () => {
  const { records } = await open()
  const apps = records.collection('miniApps')
  const app = apps.where({ versionStatus: 1 })[0]!
  apps.patch(app.id, { signature: '同事写的简介' })
  await press('修改简介', rowOf(app.appId))
  await opens('简介')
  expect(field('简介', dialog()).value).toBe('同事写的简介')
  await press('取消')

  await press('设置隐私保护', rowOf(app.appId))
  await opens('联系邮箱')
  apps.patch(app.id, { privacyTexts: [{ privacy_key: 'Album', privacy_text: '用于选片' }] })
  await type('联系邮箱', 'studio@example.com', dialog())
  await press('确定')
  expect(apps.find(app.id)).toMatchObject({
    ownerSetting: { contact_email: 'studio@example.com' },
    privacyTexts: expect.arrayContaining([expect.objectContaining({ privacy_text: '用于选片' })]),
  })

  const row = rowOf(app.appId)
  apps.remove(app.id)
  await press('修改简介', row)
  await expect.poll(toasts).toContain('该内容不存在或已删除')
})

test('a publishing run shows where something is missing, and takes no program with a category that it lacks', async () => {
  const { records } = await open()
  const apps = records.collection('miniApps')
  await type('名称', '没有这个小程序')
  await press('查询')
  await press('自动发布')
  await opens('代码模板')
  await press('提交审核', dialog())
  await press('确定')
  expect(toasts().at(-1)).toBe('请选择代码模板')
  await choose('代码模板', '2.4.0 预约页面改版', dialog())
  const app = apps.where({ versionStatus: 5 })[0]!
  apps.patch(app.id, { categories: ['110/121'] })
  await press('确定')
  expect(toasts().at(-1)).toBe(`${app.nickName}：请选择小程序已设置的类目`)
  apps.patch(app.id, { categories: ['150/202'] })
  await press('确定')
  expect(apps.where({ versionStatus: 2 }).length).toBe(apps.where({ authStatus: 1, accountStatus: 1 }).length)
})
