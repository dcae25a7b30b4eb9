import { expect, test } from 'vitest'
import { RegionField } from '@/common/regions'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  flip,
  formErrors,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { Nothing, useStubs } from '@test/stubs'
import type { StudioOptions } from '@test/studio'
import { operatorScreens } from '../routes'
import { useStoreActions } from './storeActions'

// the map lives in a frame, which only a real browser has
useStubs({ MapPicker: Nothing })

const as = '平台运营'
/** With their manager, and who looks after them. */
const wholeStores = 'store/listPage data(content(*))'
const open = (options?: StudioOptions) => openScreen(operatorScreens, { route: '/franchiseStoreAdmin', as, ...options })
const opened = (text: string) => expect.poll(() => dialog()?.textContent, { timeout: 10_000 }).toContain(text)
/** A store with a manager, and those of the first demo store. */
const staffed = '徐汇店'
const withPackages = '湖滨店'

async function openOf(store: string, action: string, title: string) {
  await type('请输入门店名称', store)
  await press('查询')
  await press(action, rowOf(store))
  await opened(title)
}

test('a search begins on the first page, 重置 with all stores again; what is found can be exported', async () => {
  const { sent } = await open()
  await click(document.querySelector('.btn-next'))
  await type('请输入门店名称', '婚纱')
  await press('查询')
  expect(sent('store/listPage').at(-1)).toEqual({ storeName: '婚纱', timeType: 1, pageNumber: 1, pageSize: 10 })
  await press('导出')
  expect(sent('exportStoreList')).toEqual(sent('store/listPage').slice(-1))
  await press('重置')
  expect(sent('store/listPage').at(-1)).toEqual({ timeType: 1, pageNumber: 1, pageSize: 10 })
})

test('a new store is there once, though its answer was lost; what was typed for it outlives the dialog', async () => {
  const { records, sent, loseAnswer } = await open({ keepsKeys: true })
  await press('添加门店')
  await type('门店名称', '平江影像')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择活动区域', '请输入详细地址', '请输入店长姓名', '请选择图片'])
  await press('取消')
  await pressInBox('确定')
  await press('添加门店')
  expect(field('门店名称', dialog()).value).toBe('平江影像')

  await click(field('请选择省 / 市 / 区县', dialog()))
  for (const name of ['江苏省', '苏州市', '姑苏区'])
    await click([...document.querySelectorAll('.el-cascader-node')].findLast(({ textContent }) => textContent === name))
  await type('详细地址', '平江路 1 号')
  await type('店长姓名', '苏晓')
  await chooseFiles('微信客服二维码', new File(['code'], 'code.png', { type: 'image/png' }))
  loseAnswer('store/addStore')
  await press('确定')
  expect(sent('store/addStore')).toMatchObject([{ province: '320000', city: '320500', country: '320508' }])
  expect(records.collection('stores').where({ name: '平江影像' })).toHaveLength(1)
  await press('添加门店')
  expect(field('门店名称', dialog()).value).toBe('')
})

test('an edit checks a changed name only, and keeps what the form doesn’t show; nothing is saved under a taken one', async () => {
  const { records, sent } = await open({ beyond: [wholeStores, 'store/getCurrentStore data(*)'] })
  const stores = records.collection('stores')
  const before = stores.patch(5179, { watermarkFont: '小鹿', orderInstructions: '须知' })!
  await openOf(staffed, '编辑', '门店编号')
  await type('店长姓名', '')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请输入店长姓名'])
  await type('店长姓名', '顾晓月')
  await type('门店名称', '云上婚纱摄影浦东店')
  await press('确定')
  expect(toasts().at(-1)).toContain('已存在')
  expect(sent('store/update')).toEqual([])

  await type('门店名称', before.name)
  await press('确定')
  expect(sent('checkStoreName')).toHaveLength(1)
  expect(stores.find(5179)).toEqual({ ...before, managerName: '顾晓月' })
  expect(cellsOf(staffed).店长).toBe('顾晓月')
})

test('a store that a colleague has renamed since the list was loaded can be saved; its region and street are one thing', async () => {
  const { page, records } = await open({ beyond: ['store/getCurrentStore data(*)'] })
  const stores = records.collection('stores')
  await type('请输入门店名称', staffed)
  await press('查询')
  const region = { province: '320000', provinceName: '江苏省', city: '320100', cityName: '南京市' }
  stores.patch(5179, { name: '徐家汇店', ...region, country: '320102', countryName: '玄武区' })
  await press('编辑', rowOf(staffed))
  await opened('门店编号')
  await type('详细地址', '中山路 1 号')
  await type('店长电话', '13800000009')
  const hangzhou = { province: '330000', provinceName: '浙江省', city: '330100', cityName: '杭州市' }
  const chosen = { ...hangzhou, country: '330110', countryName: '余杭区' }
  page.findAllComponents(RegionField).at(-1)!.vm.$emit('choose', chosen)
  const stored = stores.patch(5179, { name: '徐家汇旗舰店', country: '320104', countryName: '秦淮区' })
  await press('确定')
  await pressInBox('保留同事的')
  expect(stores.find(5179)).toEqual({ ...stored, telephone: '13800000009' })
})

test('an edit asks for no manager where the service doesn’t tell who it is', async () => {
  const { records } = openStudio({ as })
  const { managerName } = records.collection('stores').find(5179)!
  await open()
  await openOf(staffed, '编辑', '门店编号')
  await type('详细地址', '肇嘉浜路 1 号')
  await press('确定')
  expect(records.collection('stores').find(5179)).toMatchObject({ address: '肇嘉浜路 1 号', managerName })
})

test('a deleted store leaves the list, once the question is answered', async () => {
  await open()
  await type('请输入门店名称', '雁塔')
  await press('查询')
  await press('删除', rowOf('雁塔店'))
  await pressInBox('取消')
  expect(toasts()).toContain('已取消删除')
  await press('删除', rowOf('雁塔店'))
  await pressInBox('确定')
  expect(() => rowOf('雁塔店')).toThrow()
})

test('whoever isn’t the operator’s sees neither accounts nor what is the operator’s to set', async () => {
  const { state } = await openState(() => useStoreActions(() => {}), { as: '店长' })
  const store = {} as never
  const shown = [...state.daily, ...state.seldom].filter((action) => action.shown?.(store) ?? true)
  expect(shown.map(({ text }) => text)).toEqual(['接单点', '进店二维码', '二维码设置', '每周可预约人数', '在线预约'])
})

test('accounts come seven a page; a new one gets a role of its store, and no rights in taking orders', async () => {
  const { records } = openStudio({ as })
  const clerks = records.collection('clerks')
  const [manager] = clerks.where({ storeId: 5179 })
  for (let turn = 0; turn < 7; turn++) clerks.insert({ ...manager!, id: undefined, account: `1391111222${turn}` })
  const { sent } = await open()
  await openOf(staffed, '账号管理', '添加账号')
  expect(dialog()!.querySelectorAll('tbody tr')).toHaveLength(7)
  await click(dialog()!.querySelector('.btn-next'))
  expect(dialog()!.querySelectorAll('tbody tr')).toHaveLength(1)
  expect(sent('StoreClerk/list').at(-1)).toEqual({ storeId: 5179, pageNumber: 2, pageSize: 7 })

  await press('添加账号')
  await opened('确认密码')
  expect(dialog()!.textContent).not.toMatch(/产品专员|接单系统/)
  await press('取消')
  await press('修改', dialog()!.querySelector('tbody tr')!)
  await opened('确认密码')
  await type('姓名', '顾小月')
  await press('确定')
  const [saved] = sent('dictClerk')
  expect([saved!.name, 'orderSystemAffirm' in saved!]).toEqual(['顾小月', false])
})

test('an arrival code needs a channel and a person of its store; its customers are theirs', async () => {
  const { app, records, sent, user } = await open({ beyond: ['crm/channel/entry/:'] })
  await type('请输入门店名称', staffed)
  await press('查询')
  await press('进店二维码', rowOf(staffed))
  expect(toasts()).toContain('请先设置二维码信息')
  await press('二维码设置', rowOf(staffed))
  await opened('负责人')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择负责人'])
  await press('取消')

  const [manager] = records.collection('clerks').where({ storeId: 5179 })
  const channel = records.collection('channels').where({ storeId: 5179, channelName: '自然进店' })[0]!
  records.collection('arrivalCodes').insert({ storeId: 5179, channelId: channel.id, exploiterId: manager!.id })
  await press('二维码设置', rowOf(staffed))
  await opened('负责人')
  expect(field('渠道', dialog()).value).toContain('自然进店')
  await press('确定')
  expect(sent('arrivalCodeInfo/save')).toEqual([
    { storeId: 5179, arrivalCodeChannel: channel.id, arrivalCodeExploiter: manager!.id },
  ])
  await press('进店二维码', rowOf(staffed))
  await expect.poll(() => dialog()?.querySelector('img')?.getAttribute('src')).toContain('data:image/png')

  const reply = await app.request('/crmApi/setup/getArrivalCodeLink/5179', { headers: { erptoken: user.erpToken } })
  const { data: link } = (await reply.json()) as { data: string }
  const part = (name: string, text: string) =>
    `--part\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${text}\r\n`
  await app.request(link, {
    method: 'POST',
    headers: { 'Content-Type': 'multipart/form-data; boundary=part' },
    body: `${part('name', '路过的客人')}${part('mobile', '13912340000')}--part--\r\n`,
  })
  expect(records.collection('customers').where({ storeId: 5179 })).toMatchObject([
    { name: '路过的客人', channelId: channel.id, exploiterId: manager!.id },
  ])
})

test.each([
  ['店', '1', '长度在 2 到 30 个字符'],
  ['一 号点', '1', '不允许输入空格等特殊符号'],
  ['一号点', '0', '必须为数字值,最大4位数'],
  ['一号点', '9999', undefined],
])('an order point “%s” with the place %s: %s', async (name, sort, fault) => {
  const { records } = await open()
  await openOf(staffed, '接单点', '添加')
  await press('添加', dialog())
  await type('名称', name, dialog())
  await type('排序', sort, dialog())
  await press('保存')
  if (fault) await expect.poll(formErrors).toEqual([fault])
  const points = records.collection('crmDicts').where({ storeId: 5179, type: 2, dictName: name })
  expect(points).toHaveLength(fault ? 0 : 1)
})

test('who has left since is still named among those who look after a store', async () => {
  const { answer, records } = await open({ beyond: [wholeStores] })
  const { saleUserId } = records.collection('storeServices').where({ storeId: 5179 })[0]!
  const { name } = records.collection('clerks').patch(saleUserId, { status: 0 })!
  await openOf(staffed, '绑定A端负责人', '技术支持')
  expect(dialog()!.textContent).toContain(name)

  // ids may come as texts
  const other = records.collection('clerks').where({ name: '安然' })[0]!
  const data = { storeId: 5179, technicalUserId: String(other.id) }
  answer(/editStoreServiceByStoreId/, { code: 1, data })
  await press('取消')
  await press('绑定A端负责人', rowOf(staffed))
  await opened('技术支持')
  expect(dialog()!.textContent).toContain('安然')
})

test('who looks after a store is chosen from the operator’s people; what a colleague has changed meanwhile stays', async () => {
  const { records, refuse } = await open({ beyond: [wholeStores] })
  const services = records.collection('storeServices')
  const [before] = services.where({ storeId: 5179 })
  const idOf = (name: string) => records.collection('clerks').where({ name })[0]!.id
  await openOf(staffed, '绑定A端负责人', '技术支持')
  await choose('客服负责人', '安然', dialog())
  services.patch(before!.id, { saleUserId: idOf('齐越') })
  const undo = refuse('addStoreService', '稍后再试')
  await press('确定')
  expect([toasts().at(-1), dialog()!.textContent]).toEqual(['稍后再试', expect.stringContaining('技术支持')])
  undo()
  await press('确定')
  expect(services.find(before!.id)).toEqual({ ...before, serviceUserId: idOf('安然'), saleUserId: idOf('齐越') })
  expect(cellsOf(staffed)).toMatchObject({ 专属客服: '安然', 所属销售: '齐越' })

  await press('绑定A端负责人', rowOf(staffed))
  await opened('技术支持')
  await choose('客服负责人', '季晓', dialog())
  services.patch(before!.id, { serviceUserId: idOf('童欣') })
  await press('确定')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('客服负责人（您：季晓，同事：童欣）')
  await pressInBox('保留同事的')
  expect(cellsOf(staffed).专属客服).toBe('童欣')
})

test('a membership needs a start before its end; a refused one isn’t told as set', async () => {
  const { answer, records, refuse, sent } = await open()
  const none = answer(/userVip\/findByStoreId/, { code: 1, data: { storeId: 5179, vipInfoId: 1 } })
  await openOf(staffed, 'Vessamoor会员设置', 'VIP等级')
  none()
  const says = async (words: string) => {
    await press('确定')
    expect(toasts().at(-1)).toBe(words)
  }
  await says('开始时间不能为空！')
  await type('开始时间', '2026-03-01 00:00:00')
  await says('结束时间不能为空！')
  await type('结束时间', '2026-02-28')
  await says('VIP等级不能为空！')
  await choose('VIP等级', '品牌加盟用户', dialog())
  await says('开始日期必须小于结束日期！')
  await type('结束时间', '2027-03-01')
  expect(sent('saveOrEdit')).toEqual([])
  const undo = refuse('saveOrEdit', '稍后再试')
  await says('稍后再试')
  undo()
  await says('设置成功')
  const membership = { vipBeginTime: '2026-03-01 00:00:00', vipEndTime: '2027-03-01 23:59:59', vipInfoId: 3 }
  expect(records.collection('memberships').where({ storeId: 5179 })).toMatchObject([membership])

  // a service may tell its dates in another form than it takes them in
  const dates = {
    vipBeginTime: new Date('2026-03-01T00:00:00').toISOString(),
    vipEndTime: Date.parse('2027-03-01T23:59:59'),
  }
  answer(/userVip\/findByStoreId/, { code: 1, data: { ...membership, ...dates, vipInfoId: '3' } })
  await press('Vessamoor会员设置', rowOf(staffed))
  await opened('VIP等级')
  expect(dialog()!.textContent).toContain('品牌加盟用户')
  await press('确定')
  expect(sent('saveOrEdit').at(-1)).toMatchObject(membership)
})

test('the capacity of a week is sent whole, and stands there the next time', async () => {
  const { records, sent } = await open({ beyond: ['store/findStoreSchedule/: data(*)'] })
  await openOf(staffed, '每周可预约人数', '周一')
  await type('周三', '12')
  records.collection('weekCapacities').insert({ storeId: 5179, week: 1, maximumCapacity: 8 }) // a colleague's
  await press('确定')
  const [days] = sent<{ week: string; maximumCapacity: string }[]>('saveStoreSchedule')
  expect(days!.map(({ week, maximumCapacity }) => `${week}:${maximumCapacity}`).join(' ')).toBe(
    '1:8 2:0 3:12 4:0 5:0 6:0 7:0',
  )
  await press('每周可预约人数', rowOf(staffed))
  await expect.poll(() => field('周三').value).toBe('12')
})

test('where nobody can tell what a week’s capacity was, it is replaced only after a question', async () => {
  const { answer, sent } = await open()
  answer(/findStoreSchedule/, () => new Response('', { status: 404 }))
  await openOf(staffed, '每周可预约人数', '周一')
  await type('周三', '12')
  await press('确定')
  await pressInBox('取消')
  expect(sent('saveStoreSchedule')).toEqual([])

  answer(/findStoreSchedule/, { code: 1, data: null }) // there were none
  await press('确定')
  expect(sent('saveStoreSchedule')).toHaveLength(1)
})

test('an order point that customers may name is deleted after a question', async () => {
  const { accept, records, sent } = await open()
  accept(/dict\/delete/)
  records
    .collection('crmDicts')
    .insert({ storeId: 5179, type: 2, dictName: '二号点', dictCode: '', sort: 1, status: 1 })
  await openOf(staffed, '接单点', '二号点')
  await press('删除', rowOf('二号点'))
  await pressInBox('取消')
  expect(sent(/dict\/delete/)).toEqual([])
})

test('of the packages that customers can book, only the turned ones are sent', async () => {
  const { records, sent } = await open({ beyond: ['store/findStoreSerys/: data(*)'] })
  await openOf(withPackages, '在线预约', '可预约套系')
  const [first, second] = records.collection('packages').where({ storeId: 1, status: 1 })
  const rows = [...dialog()!.querySelectorAll('li')]
  for (const row of [rows[0], rows[1], rows[0]]) await flip(row!)
  await press('确定')
  expect(sent('saveStoreSerys')).toEqual([
    {
      storeInfoData: { id: 1, isBookOnline: '1' },
      seryInfoData: [
        { id: first!.id, seryName: first!.seryName, isOnlineBook: String(first!.isOnlineBook) },
        { id: second!.id, seryName: second!.seryName, isOnlineBook: String(1 - second!.isOnlineBook) },
      ],
    },
  ])
})

test('online booking is set also where nobody tells what it was', async () => {
  const { sent } = await open()
  await openOf(withPackages, '在线预约', '可预约套系')
  await flip('门店在线预约')
  await press('确定')
  expect(sent('saveStoreSerys')).toEqual([{ storeInfoData: { id: 1, isBookOnline: '0' }, seryInfoData: [] }])
})
