import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  formErrors,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen } from '@test/screen'
import FeedbackTracking from './FeedbackTracking.vue'

const as = '平台运营'
const picture = (name: string) => new File([name], `${name}.png`, { type: 'image/png' })

/** Chooses somebody, or a module, from the two levels under a label. */
async function chooseBelow(label: string, first: string, second: string) {
  const node = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('.el-cascader-node')].findLast((one) => one.textContent?.trim() === text)
  await click(field(label))
  await click(node(first))
  await click(node(second)?.querySelector('.el-checkbox') ?? node(second))
}

test('a problem is noted with its pictures, and colleagues are told', async () => {
  encodePictures()
  const { records, sent, told, loseAnswer } = await openScreen(FeedbackTracking, {
    as,
    keepsKeys: true,
    beyond: ['feedback/getFeedBackList data(content(createrName))'],
  })
  const clerks = records.collection('clerks')
  clerks.patch(clerks.where({ storeId: 1, name: '陈雨桐' })[0]!.id, { departmentId: 0 })
  await press('提交反馈')
  await press('提交')
  await expect.poll(formErrors).toEqual(['请选择门店', '请输入问题反馈内容'])
  await choose('门店', '晨光儿童摄影湖滨店')
  await chooseBelow('反馈人', '未分部门', '陈雨桐')
  await chooseBelow('系统/模块', '财务', '收款')
  await chooseBelow('通知人员', '客服部', '季晓')
  await press('需求')
  await type('问题描述', '长'.repeat(301))
  await expect.poll(formErrors).toEqual(['长度在 1 到 300 个字符'])
  await type('问题描述', '收款时可以拍小票')

  await chooseFiles('图片', ...['a', 'b', 'c', 'd'].map(picture))
  expect(toasts()).toContain('上传图片不能超过3张!')
  await chooseFiles('图片', picture('a'))
  await chooseFiles('视频', new File(['film'], 'a.mov', { type: 'video/quicktime' }))
  expect(toasts()).toContain('请上传正确的视频格式')

  // a look at the list takes nothing away
  await press('反馈记录')
  await press('提交反馈')
  expect(field('问题描述').value).toBe('收款时可以拍小票')
  loseAnswer('feedback/addFeedBack')
  await press('提交')
  expect(sent('feedback/addFeedBack').at(-1)).toMatchObject({
    storeId: 1,
    clerkId: 4,
    clerkName: '陈雨桐',
    type: '1',
    status: '3',
    serverId: 3,
    serverName: '财务',
    moduleId: 31,
    moduleName: '收款',
    imgUrls: [expect.stringContaining('/stored/')],
  })
  expect(sent('feedback/addFeedBack')).toHaveLength(1)
  expect(cellsOf('收款时可以拍小票')).toMatchObject({ 状态: '未规划', 创建人: '沈知远' })
  expect(told).toEqual([expect.stringMatching(/^短信 138\d{8}：沈知远登记了新的问题反馈/)])
  await press('提交反馈')
  expect(field('问题描述').value).toBe('')
})

test('processing offers the states of the type, and a new type begins anew', async () => {
  const { records, sent } = await openScreen(FeedbackTracking, { as })
  const line = '希望跟进记录可以发语音'
  await press('处理', rowOf(line))
  expect(dialog()!.textContent).toMatch(/已规划.*未规划.*暂不做/)
  await press('暂不做', dialog())
  await press('确定')
  expect(cellsOf(line)).toMatchObject({ 状态: '暂不做' })
  await press('处理', rowOf(line))
  await press('操作问题', dialog())
  expect(dialog()!.textContent).not.toContain('状态：')
  await type('备注', '已发说明', dialog())
  await press('确定')
  expect(sent('updateFeedBack').at(-1)).toMatchObject({ type: '2', status: '5', remark: '已发说明' })
  const [problem] = records.collection('problems').where({ question: line })
  expect(problem).toMatchObject({ type: '2', status: '5', moduleName: '客资跟进' })
})

test('a type that a colleague has changed meanwhile gets no state of the one before', async () => {
  const { records, sent, accept } = await openScreen(FeedbackTracking, { as })
  const line = '希望跟进记录可以发语音'
  await press('处理', rowOf(line))
  await press('已规划', dialog())
  const [problem] = records.collection('problems').where({ question: line })
  records.collection('problems').patch(problem!.id, { type: '2', status: '5' })
  accept('updateFeedBack')
  const save = press('确定')
  await expect.poll(() => document.body.textContent).toContain('类型和状态（您：需求/已规划，同事：操作问题）')
  await pressInBox('保存我的')
  await save
  expect(sent('updateFeedBack')).toMatchObject([{ type: '1', status: '2' }])
})

test('searches by store and its staff, by type and state, and exports what is found', async () => {
  const { sent } = await openScreen(FeedbackTracking, { as })
  await choose('类型', 'bug')
  await choose('状态', '已解决')
  await press('查询')
  expect(() => rowOf('未解决')).toThrow()
  await press('导出')
  expect(sent('feedback/exportList')).toEqual([{ pageNumber: 1, pageSize: 10, type: '0', status: '1' }])
  await choose('类型', '需求')
  expect(field('状态').closest('.el-select')!.textContent).toContain('全部')
  await press('重置')
  expect(sent('getFeedBackList').at(-1)).toEqual({ pageNumber: 1, pageSize: 10 })
})
