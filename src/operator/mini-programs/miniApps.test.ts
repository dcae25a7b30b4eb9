import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, formErrors, opens, press, rowOf, settled, tick, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { openStudio } from '@test/studio'
import MiniAppManagement from './MiniAppManagement.vue'
import { readPrivacy } from './stepForms'

const open = () => openScreen(MiniAppManagement, { as: '平台运营' })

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
  const studio = openStudio({ as: '平台运营' })
  const app = studio.records
    .collection('miniApps')
    .all()
    .find(({ privacyTexts }) => privacyTexts.length)!
  const ownerSetting = { contact_email: '', notice_method: '弹窗' } as never
  studio.records.collection('miniApps').patch(app.id, { ownerSetting })
  const guide = await readPrivacy(app.appId, 1)
  expect(guide).toMatchObject({
    data: { ownerSetting: { notice_method: '弹窗', store_expire_timestamp: '30天' } },
  })
  expect(guide.ok && guide.data.privacySettingList).toContainEqual(app.privacyTexts[0])

  await open()
  studio.refuse(/query\/privacy\/setting/, '暂时无法读取')
  await press('设置隐私保护', rowOf(app.appId))
  await settled()
  expect(dialog()).toBeUndefined()
})

test('an enterprise gets its first program', async () => {
  const { records, sent } = await open()
  await press('快速注册')
  await opens('法人微信')
  await press('快速注册', dialog())
  await press('确定')
  await expect.poll(formErrors).toContain('请填写企业名称')
  expect(sent('register/save')).toEqual([])
  expect(records.collection('appRegistrations').all()).toEqual([])
})
