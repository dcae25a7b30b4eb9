import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { demoPassword } from '../peers/common/organisation/records'
import { keepTime, openClient } from './harness'
import { userOf } from './user'

type Client = Awaited<ReturnType<typeof openClient>>

/** Somebody else's computer, with the sign-in open. */
async function otherComputer({ context, host }: Client) {
  const browser = await context.browser()!.newContext({ viewport: { width: 1366, height: 768 } })
  await keepTime(browser)
  const page = await browser.newPage()
  const user = await userOf(page)
  async function signIn(account: string, password: string) {
    await page.goto(`${host.address}#/login`)
    await user.type('账号', account)
    await user.type('密码', password)
    await page.keyboard.press('Enter')
    await page.getByRole('button', { name: '晨光儿童摄影湖滨店' }).click()
    await page.waitForURL('**/#/home')
  }
  /** What the first row of a list offers. */
  const rowButton = (name: string) => page.locator('tbody').getByRole('button', { name, exact: true }).first()
  return { page, ...user, signIn, rowButton }
}

/** Ticks a button's right in the permission tree, or takes it away. */
const tickRight = (page: Page, screen: string, right: string) =>
  page.getByRole('dialog').getByRole('group', { name: screen, exact: true }).getByText(right, { exact: true }).click()

test('a new person has what the role grants, no more, and only for as long as the account is enabled', async () => {
  const client = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/role',
    beyond: ['permission/getPermissionCss data(authPer(*))'],
  })
  const { page } = client
  const { press, type, rowOf, dialog, openFromMenu, addPicture } = await userOf(page)
  const save = async () => {
    await press('确定')
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
  }

  await press('新增')
  await dialog().getByRole('group', { name: '产品管理' }).waitFor()
  await type('角色名称', '产品助理', dialog())
  await tickRight(page, '产品管理', '编辑')
  await save()

  await openFromMenu('组织', '员工管理')
  await press('添加新成员')
  await type('姓名', '新同事', dialog())
  await type('手机号', '13700000001', dialog())
  await type('密码', 'first2026')
  await type('确认密码', 'first2026')
  await addPicture(dialog().locator('.tile.add').first())
  await press('产品助理', dialog())
  await save()

  const colleague = await otherComputer(client)
  async function openProducts() {
    await colleague.signIn('13700000001', 'first2026')
    await colleague.openFromMenu('产品套系', '产品管理')
    await colleague.rowButton('编辑').waitFor()
  }
  await openProducts()
  expect(await colleague.rowButton('删除').isVisible()).toBe(false)

  await openFromMenu('组织', '角色管理')
  await page.locator('.mod-role').waitFor()
  await press('修改', rowOf('产品助理'))
  await tickRight(page, '产品管理', '删除')
  await save()
  await openProducts()
  await colleague.rowButton('删除').waitFor()

  await openFromMenu('组织', '员工管理')
  await type('姓名、手机号', '新同事')
  await press('查询')
  await press('修改', rowOf('新同事'))
  await press('禁用', dialog().locator('.el-form-item', { hasText: '状态' }))
  await save()
  await colleague.press('查询')
  await colleague.page.waitForURL('**/#/login*')
})

test('an extra right outlasts a change of the role, and the role is shared with another store', async () => {
  const client = await openClient({ as: '店长', in: 'browser', route: '#/administratorlist' })
  const { page, records } = client
  const { press, pressInBox, type, choose, tick, rowOf, dialog, openFromMenu } = await userOf(page)
  const save = async () => {
    await press('确定')
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
  }

  await type('模糊查询', '袁小禾')
  await press('查询')
  await press('角色权限', rowOf('袁小禾'))
  await tickRight(page, '产品管理', '删除')
  await save()
  await openFromMenu('组织', '角色管理')
  await press('修改', rowOf('维护产品'))
  await tickRight(page, '服务类型', '添加')
  await save()

  const colleague = await otherComputer(client)
  await colleague.signIn(records.collection('clerks').where({ name: '袁小禾' })[0]!.account, demoPassword)
  await colleague.openFromMenu('产品套系', '产品管理')
  await colleague.rowButton('删除').waitFor()
  await colleague.openFromMenu('产品套系', '服务类型')
  await colleague.page.locator('.serviceType_add').waitFor()

  function rightsIn(storeId: number) {
    const [role] = records.collection('roles').where({ storeId, name: '产品专员' })
    return records.collection('roleGrants').where({ storeId, roleId: role!.id })[0]!.permissionIds
  }
  async function share(covers: string, result: string) {
    await tick('维护产品')
    await press('角色共享')
    await choose('共享门店', '晨光婚纱摄影城西店')
    await press(covers, dialog())
    await press('确定')
    await pressInBox('确定')
    await dialog('共享信息提示').getByText(result).waitFor()
    await dialog('共享信息提示').locator('.el-dialog__headerbtn').click()
    await expect.poll(() => page.getByRole('dialog').count()).toBe(0)
  }
  const theirOwn = rightsIn(2)
  await share('否', '失败数量：1')
  expect(rightsIn(2)).toEqual(theirOwn)
  await share('是', '成功数量：1')
  expect(rightsIn(2)).toEqual(rightsIn(1))
})

test('the reception gets nothing from the operator’s addresses, nor from those of another store', async () => {
  const { page, host } = await openClient({ as: '前台', in: 'browser', route: '#/menuManage' })
  const { press, sees, rowOf } = await userOf(page)

  await press('新增')
  await sees('您没有权限进行此操作')
  expect(await page.locator('.grid-row').count()).toBe(0)
  for (const register of [
    'imageServerList',
    'feedbackTracking',
    'feedbackList',
    'appVersions',
    'whitelist',
    'sysLogList',
    'operatorDashboard',
    'dataOverview',
    'storeServiceReport',
    'saleAnalysis',
    'serverReportMore',
    'operatorMore',
    'saleAnalysisDetail?id=2',
  ]) {
    await page.goto(`${host.address}#/${register}`)
    await page.getByRole('main').getByText('加载失败').first().waitFor()
    expect(await page.locator('.grid-row').count()).toBe(0)
  }

  for (const operatorsPage of ['franchiseStoreAdmin', 'groupAccounts', 'franchiseStoreList']) {
    await page.goto(`${host.address}#/${operatorsPage}`)
    await sees('您没有权限进行此操作')
    expect(await page.locator('.grid-row').count()).toBe(0)
  }

  for (const storeId of [2, 222]) {
    await page.goto(`${host.address}#/ownStore?id=${storeId}`)
    await sees('您没有权限进行此操作')
    await page.getByRole('main').getByText('加载失败').waitFor()
    expect(await page.locator('article').count()).toBe(0)
  }

  await page.goto(`${host.address}#/administratorlist`)
  await rowOf('周慧敏').waitFor()
  expect(await rowOf('周慧敏').getByRole('button').count()).toBe(0)
})

test('a new store is placed on the map, gets its watermark, and joins the group', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/ownStore' })
  const { press, type, field, dialog, addPicture, openFromMenu, rowOf } = await userOf(page)

  await press('添加门店')
  await type('门店名称', '晨光影像武林店')
  await type('客服电话', '0571-88007788')
  await field('请选择省 / 市 / 区县').click()
  for (const region of ['浙江省', '杭州市', '西湖区']) await page.getByRole('menuitem', { name: region }).click()
  await addPicture(dialog().locator('.tile.add').first())
  await type('水印文字', '晨光')
  await type('透明度', '30')
  await type('文字大小', '80')
  await press('预览水印')
  await expect
    .poll(() =>
      dialog()
        .locator('.thumbnail img')
        .evaluate((img: HTMLImageElement) => img.naturalWidth),
    )
    .toBeTruthy()
  await type('搜索地点或地址', '武林广场')
  await press('搜索', dialog())
  await expect.poll(() => field('详细地址').inputValue()).toContain('武林广场')
  await press('保存')

  await page.getByRole('article', { name: '晨光影像武林店' }).getByText('浙江省 杭州市 西湖区').waitFor()
  const [store] = records.collection('stores').where({ name: '晨光影像武林店' })
  expect(Number(store!.longitude)).toBeCloseTo(120.16, 1)
  await openFromMenu('门店', '集团门店')
  await rowOf('晨光影像武林店').waitFor()
})
