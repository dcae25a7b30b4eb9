import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  flip,
  formErrors,
  opens,
  press,
  pressInBox,
  rowOf,
  settled,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import CourseAuditor from '../audits/CourseAuditor.vue'
import CourseCategories from '../categories/CourseCategories.vue'
import { grantedIds, tickBranch, tickedIds, tickLeaf, tickOf } from '../grants/categoryTicks'
import RoleGrants from '../grants/RoleGrants.vue'
import CourseManage from './CourseManage.vue'

const asOperator = { as: '平台运营' } as const

test('a course begins where most are filed, and keeps its questions when it is edited', async () => {
  const { sent, records } = await openScreen(CourseManage, {
    ...asOperator,
    beyond: ['course/findCourseHeadlineById/: data(questionList(*))'],
  })
  await press('添加课程大标题')
  await type('课程名称', '一束光', dialog())
  await press('确定')
  await expect.poll(formErrors).toEqual(['请上传课程封面图'])
  await chooseFiles('上传课程封面图片', new File(['x'], 'cover.jpg', { type: 'image/jpeg' }))
  await press('确定')
  expect(sent('addCourseHeadline')[0]).toMatchObject({ selectedCategory: [2, 9], vipValue: 1, questionList: [] })
  expect(rowOf('一束光')).toBeTruthy()

  const [course] = records.collection('courses').where({ courseName: '一盏灯拍全家福' })
  const questions = records.collection('questions').where({ courseId: course!.id })
  await press('编辑', rowOf('一盏灯拍全家福'))
  expect(dialog()!.textContent).not.toContain('是否导入题库')
  await type('课程名称', '一盏灯拍全家', dialog())
  await press('确定')
  expect(records.collection('questions').where({ courseId: course!.id })).toEqual(questions)
})

test('a course that is saved while its questions are read gets them', async () => {
  const { answer, hold, sent } = await openScreen(CourseManage, asOperator)
  const question = { stem: '主灯放在哪里？', type: 3, answer: '侧前方', score: 5 }
  answer('course/readExcel', { code: 1, msg: '成功导入1道题', data: [question] })
  await press('添加课程大标题')
  await type('课程名称', '一束光', dialog())
  await chooseFiles('上传课程封面图片', new File(['x'], 'cover.jpg', { type: 'image/jpeg' }))
  await flip('是否导入题库')
  const arrive = hold('course/readExcel')
  await chooseFiles('是否导入题库', new File(['x'], '题目.xls'))
  await press('确定')
  expect(sent('addCourseHeadline')).toEqual([])
  await arrive()
  expect(sent('addCourseHeadline')).toMatchObject([{ questionList: [question] }])
})

test('a course and a lesson are edited whatever code they come with', async () => {
  const { answer } = await openScreen(CourseManage, asOperator)
  answer(/findCourseHeadlineById/, { code: 0, data: { courseName: '一束光', courseType: 1, vip: 1 } })
  await press('编辑', rowOf('新生儿安全摆姿'))
  expect(field('课程名称', dialog()).value).toBe('一束光')
  await press('取消')
  answer(/findByCourseId/, { code: 0, data: { courseName: '开灯', courseDetailList: [] } })
  await press('查看', rowOf('新生儿安全摆姿'))
  await opens('详情')
  await press('编辑', dialog())
  expect(field('课程名称', dialog()).value).toBe('开灯')
})

test('a course whose category is gone gets another one', async () => {
  const { sent, records } = await openScreen(CourseManage, asOperator)
  const [course] = records.collection('courses').where({ courseName: '新生儿安全摆姿' })
  records.collection('courseCategories').remove(course!.categoryId2)
  await press('编辑', rowOf('新生儿安全摆姿'))
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择课程分类'])
  expect(sent('editCourseHeadline')).toEqual([])
})

async function chooseFilm(name: string) {
  const chooser = dialog()!.querySelector<HTMLInputElement>('.add-video input[type=file]')!
  Object.defineProperty(chooser, 'files', { value: [new File([name], name)], configurable: true })
  chooser.dispatchEvent(new Event('change'))
  await settled()
}

test('films that wait for each other are stored in the definitions that stand beside them', async () => {
  const { records, hold } = await openScreen(CourseManage)
  await press('添加课程视频', rowOf('湖滨店的一天'))
  await opens('选择文件')
  await chooseFilm('开店.mp4')
  await press('标清', dialog())
  const release = hold('mergechunks')
  await press('开始上传')
  await press('高清', dialog()) // too late
  await release()
  await chooseFilm('开店小.mp4')
  await press('高清', dialog())
  await chooseFilm('开店大.mp4')
  const stored = () =>
    records
      .collection('media')
      .all()
      .filter(({ name }) => name.startsWith('开店'))
  for (const count of [2, 3]) {
    await press('开始上传')
    await expect.poll(stored).toHaveLength(count)
  }
  const shown = [...dialog()!.querySelectorAll('.add-video li')].map(({ textContent }) => textContent)
  expect(shown).toEqual(['标清', '高清', '超清'].map((text) => expect.stringContaining(text)))
  expect(stored()).toMatchObject([
    { name: '开店', definition: '3' },
    { name: '开店小', definition: '2' },
    { name: '开店大', definition: '1' },
  ])
})

test('a film goes into a new lesson, which the operator audits', async () => {
  const { records } = await openScreen(CourseManage)
  await press('添加课程视频', rowOf('湖滨店的一天'))
  await opens('选择文件')
  await press('确定')
  expect(toasts().at(-1)).toBe('视频文件上传成功后再点击创建')
  field('课程名称', dialog()).focus()
  field('课程名称', dialog()).blur()
  await expect.poll(formErrors).toEqual(['请输入课程名称'])
  await chooseFilm('打烊_标清.mp4')
  await press('标清', dialog())
  await press('开始上传')
  await expect.poll(() => field('课程名称', dialog()).value).toBe('打烊')
  await expect.poll(formErrors).toEqual([])
  await chooseFilm('打烊_高清.mp4')
  await chooseFiles('上传课程封面图片', new File(['x'], 'cover.jpg', { type: 'image/jpeg' }))
  await press('确定')
  expect(toasts().at(-1)).toContain('“打烊_高清.mp4”还没有上传')
  await click([...dialog()!.querySelectorAll('[title=移除]')].at(-1))
  await press('确定')
  expect(records.collection('media').where({ name: '打烊_标清' })).toMatchObject([{ definition: '3' }])
  expect(records.collection('lessons').where({ courseName: '打烊' })).toMatchObject([
    { verifyStatus: 0, totalPeriod: 1 },
  ])
})

test('what the operator has passed stays passed', async () => {
  const { sent, answer } = await openScreen(CourseAuditor, asOperator)
  await press('删除', rowOf('按码数归位'))
  await pressInBox('确定')
  await expect.poll(() => document.querySelector('.list-page')!.textContent).not.toContain('按码数归位')
  await choose('审核状态：', '未审核')
  await press('查询')
  await press('通过', rowOf('晚间盘点'))
  expect(sent('updateCourseinfo')).toHaveLength(1)
  expect(() => rowOf('晚间盘点')).toThrow()
  await press('重置')
  expect(cellsOf('晚间盘点')).toMatchObject({ 审核状态: '审核通过' })
  expect(rowOf('晚间盘点').textContent).not.toContain('不通过')

  answer('course/listByStore', { code: 1, data: { total: 0 } })
  await press('查询')
  expect(() => rowOf('晚间盘点')).toThrow()
})

test('a category with others or with courses below it stays', async () => {
  await openScreen(CourseCategories, asOperator)
  for (const [name, contents, reason] of [
    ['摄影', /“摄影”下还有 \d+ 个二级目录、\d+ 门课程。您确认删除吗？/, '请先删除该目录下的二级目录'],
    ['布光', /“布光”下还有 \d+ 门课程。您确认删除吗？/, '该目录下还有课程，不能删除'],
  ] as const) {
    await press('删除', rowOf(name))
    await expect.poll(() => document.body.textContent).toMatch(contents)
    await pressInBox('确定')
    expect(toasts().at(-1)).toContain(reason)
  }
})

test('a course stays as long as an exam is to ask its questions', async () => {
  const { records } = await openScreen(CourseManage, asOperator)
  const exam = records
    .collection('exams')
    .all()
    .find(({ validEndTime }) => Date.parse(validEndTime) > Date.now())!
  const { courseName } = records.collection('courses').find(exam.courseId)!
  await press('删除', rowOf(courseName))
  await pressInBox('确定')
  expect(toasts().at(-1)).toContain(exam.examName)
  expect(rowOf(courseName)).toBeTruthy()
})

test('courses move with their category', async () => {
  const { sent, records } = await openScreen(CourseCategories, asOperator)
  await press('修改', rowOf('布光'))
  await choose('上级菜单', '后期', dialog())
  await press('确定')
  await press('修改', rowOf('布光'))
  await press('一级目录', dialog())
  await press('确定')
  await pressInBox('确定') // it holds courses
  expect(sent('category/update')).toHaveLength(2)
  const [category] = records.collection('courseCategories').where({ categoryName: '布光' })
  expect(records.collection('courseCategories').find(category!.parentId)).toMatchObject({ categoryName: '后期' })
  expect(toasts().at(-1)).toContain('该目录下还有课程')
})

test('a role studies what is ticked; the category above goes along', async () => {
  const { sent, records } = await openScreen(RoleGrants, asOperator)
  await press('分配Kestrow课程权限', rowOf('摄影师'))
  await opens('布光')
  // nobody has limited the role yet
  expect(dialog()!.querySelectorAll('.el-checkbox:not(.is-checked)')).toHaveLength(0)
  for (const name of ['摄影', '门市', '后期', '管理', '布光']) await press(name, dialog()!)
  await press('确定')
  const idOf = (categoryName: string) => records.collection('courseCategories').where({ categoryName })[0]!.id
  expect(sent('course/role/edit')).toMatchObject([{ belongType: 'A', categoryIds: [idOf('布光'), idOf('摄影')] }])

  // a colleague ticks and takes back others at the same time, and adds one
  await press('分配Kestrow课程权限', rowOf('摄影师'))
  await opens('布光')
  await press('布光', dialog()!)
  await press('儿童引导', dialog()!)
  const [grant] = records.collection('categoryGrants').where({ belongType: 'A' })
  const { id: _, ...like } = records.collection('courseCategories').find(idOf('布光'))!
  records.collection('courseCategories').insert({ ...like, categoryName: '外景' })
  records
    .collection('categoryGrants')
    .patch(grant!.id, { categoryIds: ['布光', '摄影', '外景', '修图基础', '后期'].map(idOf) })
  await press('确定')
  expect(new Set(sent('course/role/edit')[1]!.categoryIds as number[])).toEqual(
    new Set(['儿童引导', '摄影', '外景', '修图基础', '后期'].map(idOf)),
  )
})

test('nothing is taken from a role whose categories haven’t come', async () => {
  const { answer, sent } = await openScreen(RoleGrants, asOperator)
  answer('course/category/list', { code: 1, data: null })
  await press('分配Kestrow课程权限', rowOf('摄影师'))
  await opens('暂无课程类别')
  await press('确定')
  expect(sent('course/role/edit')).toEqual([])
})

test('ticks follow the tree', () => {
  const branch = { id: 1, categoryName: '摄影', children: [2, 3].map((id) => ({ id, categoryName: '' })) }
  expect(tickOf([1, 2], branch)).toBe('some')
  expect(tickedIds([1, 2, 7], [branch])).toEqual([2, 7])
  expect(tickLeaf([2], 2, branch)).toEqual([])
  expect(tickBranch([2], branch)).toEqual([2, 3])
  expect(tickBranch([2, 3, 7], branch)).toEqual([7])
  // saved before the category held others: it stays as it was
  expect(grantedIds([1, 9], [branch])).toEqual([1])
})
