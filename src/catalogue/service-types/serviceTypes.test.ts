import { expect, test } from 'vitest'
import { storedUser } from '@/common/session'
import { cellsOf, choose, field, flip, formErrors, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import ServiceTypeList from './ServiceTypeList.vue'

test('a business kind proposes names; switches that nobody touched are not sent', async () => {
  const { sent } = await openScreen(ServiceTypeList, {
    beyond: ['serviceType/getBusinessTypes data(womanNamed manNamed)'],
  })
  await press('添加服务类型')
  await press('确定')
  await expect
    .poll(formErrors)
    .toEqual(['服务类型名称不能为空', '请选择一个业务类型', '女方名称不能为空', '男方名称不能为空'])
  await choose('业务类型', '婚纱')
  await expect.poll(formErrors).toEqual([])
  expect([field('服务类型名称').value, field('女方名称').value]).toEqual(['婚纱', '新娘'])
  await type('服务类型名称', '婚纱加拍')
  await press('确定')
  expect(cellsOf('婚纱加拍')).toMatchObject({ 业务类型: '婚纱' })
  expect(toasts()).toContain('添加成功')
  expect(sent('save')).toEqual([
    {
      serviceName: '婚纱加拍',
      serviceType: 1,
      serviceCode: 'WEDDING',
      womanNamed: '新娘',
      manNamed: '新郎',
      storeId: 1,
    },
  ])
})

test('an edit shows in the list while it is typed, survives a refusal and goes when it is given up', async () => {
  const { sent, refuse } = await openScreen(ServiceTypeList)
  await press('编辑', rowOf('全家福'))
  expect(field('业务类型').disabled).toBe(true)
  await type('服务类型名称', '四世同堂')
  expect(cellsOf('四世同堂')).toMatchObject({ 业务类型: '全家福' })
  refuse('save', '服务类型正在使用')
  await press('确定')
  expect(toasts()).toContain('服务类型正在使用')
  expect(field('服务类型名称').value).toBe('四世同堂')
  expect(sent('save')).toMatchObject([{ status: 1, originStoreName: '晨光儿童摄影湖滨店', storeId: 1 }])
  await press('取消')
  await pressInBox('确定')
  expect(() => rowOf('四世同堂')).toThrow()
})

test('a switch saves at once; a delete asks first', async () => {
  const { sent } = await openScreen(ServiceTypeList)
  await flip(rowOf('全家福'))
  expect(toasts()).toContain('修改成功')
  expect(sent('updateServiceTypeStatus')).toMatchObject([{ status: 0 }])
  await press('删除', rowOf('全家福'))
  await pressInBox('取消')
  expect(sent('delete')).toEqual([])
  await press('删除', rowOf('全家福'))
  await pressInBox('确定')
  expect(() => rowOf('全家福')).toThrow()
  expect(toasts()).toContain('删除成功')
})

test('ticked service types are shared with other stores of the group', async () => {
  const { sent } = await openScreen(ServiceTypeList)
  await press('服务类型共享')
  expect(toasts()).toContain('请选择同步服务类型')
  await tick('全家福', '孕妇摄影')
  await press('服务类型共享')
  await choose('共享门店', '晨光婚纱摄影城西店')
  await press('确定')
  await pressInBox('确定')
  expect(document.body.textContent).toContain('成功数量：2')
  expect(sent('sync')).toEqual([
    {
      storeIds: [2],
      serviceTypeIds: [2, 3],
      isCover: 0,
      status: 0,
      originStoreId: 1,
      originStoreName: '晨光儿童摄影湖滨店',
    },
  ])
})

test('a store without a group shares nothing; an unknown business kind stays empty', async () => {
  const { records, user } = openStudio()
  storedUser.set({ ...user, storeGroupId: 0 })
  const { id } = records.collection('serviceTypes').where({ serviceName: '全家福' })[0]!
  records.collection('serviceTypes').patch(id, { serviceType: 8 })
  await openScreen(ServiceTypeList)
  expect(document.body.textContent).not.toContain('服务类型共享')
  expect(cellsOf('全家福')).toMatchObject({ 业务类型: '' })
})
