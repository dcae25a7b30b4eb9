import { describe, expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, flip, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { Nothing, useStubs } from '@test/stubs'
import { organisationScreens } from '../routes'
import ShortStoreDialog from './ShortStoreDialog.vue'
import StoreDialog from './StoreDialog.vue'

// the map lives in a frame, which only a real browser has
useStubs({ MapPicker: Nothing })

const open = (route: string) => openScreen(organisationScreens, { route })
const cards = () => [...document.querySelectorAll('article')]
const opened = (text: string) => expect.poll(() => dialog()?.textContent, { timeout: 10_000 }).toContain(text)

describe('a store’s information', () => {
  test('the page shows the own store first, or the one that its address names; a refused switch stays', async () => {
    openStudio({ beyond: ['store/getCurrentStore data(*)'] })
      .records.collection('stores')
      .patch(2, { isOnlineBook: 0 as unknown as string }) // not every service writes it as a text
    const { go, refuse, records } = await open('/ownStore')
    expect(cards()[0]!.textContent).toContain('浙江省 杭州市 上城区 湖滨路 128 号')
    await go('/ownStore?id=2')
    expect(cards()[0]!.textContent).toContain('城西店')

    const undo = refuse(/updateOnline/, '不行')
    await flip(cards()[0]!)
    expect(cards()[0]!.querySelector('.el-switch.is-checked')).toBeNull()
    undo()
    await flip(cards()[0]!)
    expect(records.collection('stores').find(2)!.isOnlineBook).toBe('1')
  })

  test('where no service tells whether customers can book online, nothing is claimed until it is set here', async () => {
    openStudio()
    const { sent } = await open('/ownStore')
    const marked = () => cards()[0]!.querySelector('.el-radio-button.is-active')?.textContent
    expect(marked()).toBeUndefined()
    await press('关闭', cards()[0])
    expect([sent(/updateOnline\/1\/0/).length, marked()]).toEqual([1, '关闭'])
  })

  test('a save keeps a phone’s leading zero, and all that the form doesn’t show', async () => {
    const { records } = await openScreen(StoreDialog, { props: { storeId: 1 } })
    const settingsOf = () => records.collection('storeSettings').where({ storeId: 1 })[0]
    const store = records.collection('stores').find(1)
    const settings = settingsOf()
    await type('店长电话', '0571-1234')
    await choose('订单完成几个月后照片删除', '不删除')
    await press('保存')
    expect(records.collection('stores').find(1)).toEqual({
      ...store,
      telephone: '0571-1234',
      watermarkFont: store!.name,
      watermarkTransparent: 3,
      watermarkFontSize: 100,
    })
    expect(settingsOf()).toEqual({ ...settings, orderDelTime: 0 })
  })

  test('another store’s photos are marked with its own name, also when only its address is corrected', async () => {
    const { records } = await openScreen(StoreDialog, { props: { storeId: 2 } })
    await type('详细地址', '文三路 8 号')
    await press('保存')
    const { address, name, watermarkFont } = records.collection('stores').find(2)!
    expect({ address, watermarkFont }).toEqual({ address: '文三路 8 号', watermarkFont: name })
  })

  test('a save takes back nothing that a colleague has changed since the form was opened', async () => {
    const { records } = await openScreen(StoreDialog, { props: { storeId: 1 } })
    const settings = records.collection('storeSettings').where({ storeId: 1 })[0]!
    records.collection('storeSettings').patch(settings.id, { orderDelTime: 12 })
    records.collection('stores').patch(1, { phone: '0571-1' })
    await type('客服电话', '0571-2')
    await type('店长电话', '0571-3')
    await press('保存')
    expect(document.body.textContent).toContain('同事也修改了客服电话（您：0571-2，同事：0571-1）')
    await pressInBox('保留同事的')
    expect(records.collection('stores').find(1)).toMatchObject({ phone: '0571-1', telephone: '0571-3' })
    expect(records.collection('storeSettings').find(settings.id)).toMatchObject({ orderDelTime: 12 })
  })

  test('a new store starts blank and says what is missing', async () => {
    const { sent } = await openScreen(StoreDialog)
    await press('预览水印')
    expect(toasts()).toContain('请补充水印文字')
    await press('保存')
    await expect.poll(formErrors).toEqual(expect.arrayContaining(['请选择活动区域', '请输入门店名称', '请选择图片']))
    expect([toasts().at(-1), sent('addStore')]).toEqual(['请填写信息...', []])
  })

  test('the watermark takes numbers within its limits only, and is previewed with an address-safe text', async () => {
    await openScreen(StoreDialog, { props: { storeId: 1 } })
    const cases = [
      ['透明度', '101', ''],
      ['透明度', '12a', ''],
      ['透明度', '100', '100'],
      ['文字大小', '0', ''],
      ['文字大小', '1000', '1000'],
    ] as const
    for (const [label, typed, kept] of cases) {
      await type(label, typed)
      expect(field(label).value, typed).toBe(kept)
    }
    await type('水印文字', '影楼?>')
    await press('预览水印')
    const text = Buffer.from('影楼?>').toString('base64url')
    expect(dialog()!.querySelector('.thumbnail img')!.getAttribute('src')).toContain(
      `size_1000,text_${text}=,fill_1,t_100,rotate_45`,
    )
  })

  test('a device’s account and masked password are saved together', async () => {
    openStudio({ beyond: ['storedevice/list data(data(*))'] })
    const { records } = await open('/ownStore')
    await press('门店设备信息', cards()[0])
    await opened('韩墨白')
    await type('远程账号', '100 200', rowOf('韩墨白'))
    await type('远程密码', 'secret', rowOf('韩墨白'))
    expect(field('远程密码', rowOf('韩墨白')).type).toBe('password')
    expect(records.collection('devices').find(3)).toMatchObject({ remoteAccount: '100 200', remotePassword: 'secret' })
  })
})

test('the group’s stores are narrowed in the page, and can be edited', async () => {
  const { records } = openStudio({ beyond: ['store/getDravelStoreList/: data(*)'] })
  records.collection('stores').patch(3, { name: null as never })
  await open('/storeData')
  expect(document.querySelectorAll('.grid-row')).toHaveLength(3)
  await choose('业务类型', '婚纱')
  await press('查询')
  expect(document.querySelectorAll('.grid-row')).toHaveLength(1)
  await press('编辑', rowOf('晨光婚纱摄影城西店'))
  await opened('地图位置')
  await type('店长电话', 'abc')
  await press('保存')
  await expect.poll(formErrors).toEqual(['必须为数字值'])
  await type('店长电话', '057188')
  await press('保存')
  expect(cellsOf('城西店').负责人电话).toBe('057188')
  expect(records.collection('stores').find(2)!.sealUrl).not.toBe('')
})

test('a save settles nothing that the service has not told', async () => {
  const { answer, sent } = openStudio()
  answer('getCurrentStore', {
    code: 1,
    data: {
      id: 2,
      storeName: '城西店',
      province: '330000',
      city: '330100',
      country: '330106',
      address: '文三路 1 号',
      customerServerMobile: '057188',
      telephone: '13800000000',
      isMobileCode: null,
      ownField: 'x',
    },
  })
  await openScreen(ShortStoreDialog, { props: { storeId: 2 } })
  await press('保存')
  expect(sent('store/update')).toEqual([
    {
      id: 2,
      storeName: '城西店',
      ProvincesValue: ['330000', '330100', '330106'],
      province: '330000',
      city: '330100',
      country: '330106',
      address: '文三路 1 号',
      customerServerMobile: '057188',
      telephone: 13800000000,
      isMobileCode: null,
      ownField: 'x',
    },
  ])
})

test('an introduction is added once, and a refusal isn’t a success', async () => {
  const { records, refuse } = openStudio()
  records.collection('introductions').removeWhere({ storeId: 1 })
  await open('/storeIntroduction')
  await press('+ 添加')
  await type('店铺名称', '晨光')
  const undo = refuse('introduction/save', '不行')
  await press('保存')
  expect([toasts().at(-1), field('店铺名称').value]).toEqual(['不行', '晨光'])
  undo()
  await press('保存')
  expect(document.body.textContent).not.toContain('+ 添加')

  await press('编辑')
  await type('付款方式', '现金')
  await press('保存')
  expect(cellsOf('晨光').付款方式).toBe('现金')
})

test('a module’s sharing is saved with each change, and a refused change is taken back', async () => {
  const { answer } = openStudio({ beyond: ['moduleShare/list data(*)', 'moduleShare/save'], keepsKeys: true })
  answer('moduleShare/list', { code: 1, data: [{ id: 5, name: '会员卡', lines: null }] })
  const { loseAnswer, records, refuse } = await open('/moduleShare')
  await press('共享', rowOf('会员卡'))
  await press('+ 添加共享门店')
  loseAnswer('moduleShare/save', 2)
  await choose('共享门店', '晨光影像滨江店', dialog())
  records.collection('moduleShares').removeWhere({ moduleId: 5 }) // a colleague's doing
  await choose('共享门店', '晨光影像滨江店', dialog())
  expect(records.collection('moduleShares').where({ moduleId: 5 })[0]!.lines).toEqual([{ typeId: 0, storeId: 3 }])
  refuse('moduleShare/save', '不行')
  await press('删除', dialog())
  await expect.poll(() => dialog()!.querySelector('.line')!.textContent).toContain('晨光影像滨江店')
})
