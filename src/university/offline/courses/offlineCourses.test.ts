import { expect, test } from 'vitest'
import { cellsOf, choose, chooseFiles, dialog, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import OfflineCourses from './OfflineCourses.vue'
import { pricePattern, scorePattern } from './useOfflineCourses'

const open = () => openScreen(OfflineCourses, { as: '平台运营' })

test.each([
  [scorePattern, ['4', '4.5', '5', '5.000'], ['3.9', '5.1', '45', '4.1234']],
  [pricePattern, ['0', '0.5', '12.', '999999.99'], ['012', '1234567', '1.234']],
])('%s', (pattern, accepted, refused) => {
  expect(accepted.filter((text) => !pattern.test(text))).toEqual([])
  expect(refused.filter((text) => pattern.test(text))).toEqual([])
})

test('a course is added once it is complete, and deleted again', async () => {
  const { sent } = await open()
  await press('新增')
  await press('确定')
  await expect
    .poll(formErrors)
    .toEqual([
      '请填写课程名称',
      '请填写参考价',
      '请填写课程类型',
      '请填写评分',
      '请填写课程二级分类',
      '请选择图片',
      '请选择课程性质',
      '请选择图文格式',
    ])
  expect(toasts().at(-1)).toBe('请提交完整信息!')

  const form = dialog()!
  await type('课程名称', '冬季外景课', form)
  await type('参考价', '0', form)
  await type('评分', '3.9', form)
  await choose('课程类型', '摄影', form)
  await choose('课程二级分类', '摄影课', form)
  await choose('课程性质', '小课程', form)
  await choose('图文格式', '左图右文', form)
  await chooseFiles('封面', new File(['cover'], 'cover.png', { type: 'image/png' }))
  await press('确定')
  await expect.poll(formErrors).toEqual(['评分只能是数字,并在4-5之间'])
  await type('评分', '4.5', form)
  await press('确定')
  expect(sent('course/save')).toEqual([
    expect.objectContaining({ courseName: '冬季外景课', referencePrice: 0, categoryTypes: 0, status: '1', videos: [] }),
  ])
  expect(cellsOf('冬季外景课')).toMatchObject({ 课程性质: '小课程', 课程评分: '4.5' })

  await press('删除', rowOf('冬季外景课'))
  await pressInBox('确定')
  expect(() => rowOf('冬季外景课')).toThrow()
})

test('what the form does not show travels with the record', async () => {
  openStudio({ as: '平台运营', beyond: ['course/findById/: data(*)'] })
  const { records, sent } = await open()
  const course = records.collection('offlineCourses').where({ courseName: '儿童引导大课' })[0]!
  records.collection('offlineCourses').patch(course.id, { courseProperties: 9 })
  await press('查询')
  expect(cellsOf('儿童引导大课')).toMatchObject({ 课程性质: '' })
  await press('编辑', rowOf('儿童引导大课'))
  await press('确定')
  expect(sent('course/save')).toEqual([{ ...records.collection('offlineCourses').find(course.id)! }])
  expect(sent('course/save')[0]!.videos).toHaveLength(3)
})

test('a course leads to its schedules', async () => {
  const { at } = await open()
  await press('新增')
  await press('取消')
  await press('排期管理', rowOf('儿童引导大课'))
  expect(at()).toBe('/vipSchedule')
})
