import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { field, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { showScreens } from '@test/screens'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { localStore } from '@/core/storage'
import ServiceTypeList from './ServiceTypeList.vue'

let studio: ReturnType<typeof usePeers>
let page: VueWrapper
let sent: { call: string; body: Record<string, unknown> }[]
let refusal: string | undefined

beforeEach(() => {
  sent = []
  refusal = undefined
  studio = usePeers(async (request) => {
    if (request.method !== 'POST') return
    const call = request.url.split('/').at(-1)!
    sent.push({ call, body: (await request.json()) as Record<string, unknown> })
    if (refusal) return Response.json({ code: 0, msg: refusal })
  })
  signIn(studio.records)
})
afterEach(() => {
  page.unmount()
  document.body.innerHTML = ''
})

async function open() {
  ;({ page } = await showScreens({ '/serviceType': ServiceTypeList }))
  await vi.waitFor(() => rowOf('全家福'), 5000)
}

test('a business kind proposes names; switches that nobody touched are not sent', async () => {
  await open()
  await press('添加服务类型')
  await press('确定')
  await vi.waitFor(() => {
    const errors = [...document.querySelectorAll('.el-form-item__error')].map(({ textContent }) => textContent?.trim())
    expect(errors).toEqual(['服务类型名称不能为空', '请选择一个业务类型', '女方名称不能为空', '男方名称不能为空'])
  })
  page.findComponent({ name: 'ElSelect' }).vm.$emit('change', 1)
  await flushPromises()
  expect(document.querySelector('.el-form-item.is-error')).toBeNull()
  expect([field('请输入服务类型名称').value, field('请输入女方名称').value]).toEqual(['婚纱', '新娘'])
  await type('请输入服务类型名称', '婚纱加拍')
  await press('确定')
  await vi.waitFor(() => rowOf('婚纱加拍'))
  expect(toasts()).toContain('添加成功')
  expect(sent).toEqual([
    {
      call: 'save',
      body: {
        serviceName: '婚纱加拍',
        serviceType: 1,
        serviceCode: 'WEDDING',
        womanNamed: '新娘',
        manNamed: '新郎',
        storeId: 1,
      },
    },
  ])
})

test('an edit shows in the list while it is typed, survives a refusal and goes when it is given up', async () => {
  await open()
  await press('编辑', rowOf('全家福'))
  expect(document.querySelector('.el-dialog .el-select__wrapper')!.classList).toContain('is-disabled')
  await type('请输入服务类型名称', '四世同堂')
  expect(rowOf('四世同堂').textContent).toContain('全家福') // its business kind
  refusal = '服务类型正在使用'
  await press('确定')
  await vi.waitFor(() => expect(toasts()).toContain(refusal))
  expect(field('请输入服务类型名称').value).toBe('四世同堂')
  expect(sent[0]!.body).toMatchObject({ status: 1, originStoreName: '晨光儿童摄影湖滨店', storeId: 1 })
  await press('取消')
  await vi.waitFor(() => expect(() => rowOf('四世同堂')).toThrow())
})

test('a switch saves at once; a delete asks first', async () => {
  await open()
  const flip = () => rowOf('全家福').querySelector<HTMLElement>('.el-switch')!.click()
  flip()
  await vi.waitFor(() => expect(toasts()).toContain('修改成功'))
  expect(sent).toMatchObject([{ call: 'updateServiceTypeStatus', body: { status: 0 } }])
  await press('删除', rowOf('全家福'))
  await pressInBox('取消')
  expect(sent).toHaveLength(1)
  await press('删除', rowOf('全家福'))
  await pressInBox('确定')
  await vi.waitFor(() => expect(() => rowOf('全家福')).toThrow())
  expect(toasts()).toContain('删除成功')
})

test('ticked service types are shared with other stores of the group', async () => {
  await open()
  await press('服务类型共享')
  expect(toasts()).toContain('请选择同步服务类型')
  rowOf('全家福').querySelector<HTMLElement>('.vxe-cell--checkbox')!.click()
  rowOf('孕妇摄影').querySelector<HTMLElement>('.vxe-cell--checkbox')!.click()
  await flushPromises()
  await press('服务类型共享')
  const stores = page.findAllComponents({ name: 'ElSelect' }).find((select) => select.props('multiple'))!
  stores.vm.$emit('update:modelValue', [2])
  await press('确 定')
  await pressInBox('确定')
  await vi.waitFor(() => expect(document.body.textContent).toContain('成功数量：2'))
  expect(sent).toEqual([
    {
      call: 'sync',
      body: {
        storeIds: [2],
        serviceTypeIds: [2, 3],
        isCover: 0,
        status: 0,
        originStoreId: 1,
        originStoreName: '晨光儿童摄影湖滨店',
      },
    },
  ])
})

test('a store without a group shares nothing; an unknown business kind stays empty', async () => {
  localStore.set('userinfo', { ...localStore.get('userinfo')!, storeGroupId: 0 })
  const { id } = studio.records.collection('serviceTypes').where({ serviceName: '全家福' })[0]!
  studio.records.collection('serviceTypes').patch(id, { serviceType: 8 })
  await open()
  expect(document.body.textContent).not.toContain('服务类型共享')
  expect(rowOf('全家福').children[4]!.textContent!.trim()).toBe('')
})
