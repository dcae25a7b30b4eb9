import { expect, test } from 'vitest'
import { choose, click, dialog, press, pressInBox, rowOf, toasts } from '@test/page'
import { openScreen, openStudio, type Role } from '@test/screen'
import BankManage from './banks/BankManage.vue'
import CourseCategories from './categories/CourseCategories.vue'
import CourseManage from './courses/CourseManage.vue'
import ExamManage from './exams/ExamManage.vue'
import ExerciseManage from './exercises/ExerciseManage.vue'
import { universityScreens } from './routes'
import StudyPlans from './study-plans/StudyPlans.vue'

// The service would do whatever is sent here.
const box = () => [...document.querySelectorAll('.el-message-box')].at(-1)?.textContent ?? ''

/** What is deleted, and what people would lose with it. */
const table: [what: string, path: RegExp, loss: RegExp, as: Role, open: () => Promise<unknown>, row: string][] = [
  [
    'an exam',
    /exam\/delete/,
    /已有 \d+ 人参加“新人上岗考核”。确认要删除该考试吗/,
    '店长',
    () => openScreen(ExamManage),
    '新人上岗考核',
  ],
  [
    'a study plan',
    /studyplan\/del/,
    /已有 \d+ 人参加.*此操作将永久删除该记录/,
    '店长',
    () => openScreen(StudyPlans),
    '跟踪',
  ],
  [
    'a run of a course',
    /schedule\/del/,
    /已有 \d+ 人报名/,
    '平台运营',
    () => openScreen(universityScreens, { route: '/vipSchedule' }),
    '第1期',
  ],
  [
    'a course',
    /delCourseHeadline/,
    /已有 \d+ 人学习“[^”]+”/,
    '平台运营',
    // by somebody who doesn't get at exams
    async () => (await openScreen(CourseManage)).refuse('exam/list', '没有权限'),
    '新生儿安全摆姿',
  ],
  [
    'a lesson',
    /delCourseInfo/,
    /学习计划里可能有这节课。此操作将删除课程视频/,
    '平台运营',
    async () => {
      await openScreen(CourseManage)
      await press('查看', rowOf('新生儿安全摆姿'))
    },
    '安抚与节奏',
  ],
  [
    'a question',
    /question\/delete/,
    /试卷里可能有这道题。确认要删除该题目吗/,
    '店长',
    async () => {
      await openScreen(BankManage)
      await press('导入', rowOf('湖滨店新人必知'))
    },
    '本店每周一上午盘点服装。',
  ],
  ['an exercise', /exercise\/delete/, /等 4 人已经练习过/, '店长', () => openScreen(ExerciseManage), '新人一周练习'],
]
test.each(table)('%s on which something hangs goes after one question', async (_what, path, loss, as, open, row) => {
  const { answer, sent } = openStudio({ as })
  answer(path, { code: 1, msg: '成功' })
  await open()
  await press('删除', rowOf(row))
  await expect.poll(box).toMatch(loss)
  await pressInBox('取消')
  expect(sent(path)).toEqual([])
})

test('a run of a course goes after a question, on whatever page it stands', async () => {
  const { accept, sent, records } = openStudio({ as: '平台运营' })
  accept(/schedule\/del/)
  const runs = records.collection('courseSchedules')
  const { id: _, ...run } = runs.all()[0]!
  for (let place = 1; place <= 15; place++) runs.insert({ ...run, groupNum: `新班${place}`, sort: -place })
  await openScreen(universityScreens, { route: `/vipSchedule/${run.courseId}` })
  await click(document.querySelector('.btn-next'))
  await press('删除', rowOf(run.groupNum))
  await expect.poll(box).toMatch(/已有 \d+ 人报名/)
  await pressInBox('取消')
  expect(sent(/schedule\/del/)).toEqual([])
})

test('whoever has begun an exam isn’t taken out of it by the way', async () => {
  const { answer, sent, records } = openStudio()
  answer('exam/update', { code: 1, msg: '成功' })
  // somebody else of that name stays
  const [exam] = records.collection('exams').where({ examName: '一灯布光小测' })
  const others = records.collection('examUsers').where({ examId: exam!.id })
  const other = others.find(({ userId }) => records.collection('clerks').find(userId)!.name !== '周慧敏')!
  records.collection('clerks').patch(other.userId, { name: '周慧敏' })
  await openScreen(ExamManage)
  await press('编辑', rowOf('一灯布光小测'))
  await press('移除', rowOf('周慧敏'))
  await press('保存')
  await expect.poll(box).toContain('周慧敏已经开始考试')
  await pressInBox('取消')
  expect(sent('exam/update')).toEqual([])
})

test('nobody who has practised is taken out of an exercise by the way', async () => {
  const { sent } = await openScreen(ExerciseManage)
  await press('编辑', rowOf('新人一周练习'))
  const people = [...document.querySelectorAll('.picked-table')].at(-1)!
  await press('移除', [...people.querySelectorAll('.grid-row')].at(-1)!)
  await press('保存')
  await expect.poll(box).toContain('等 1 人已经练习过')
  await pressInBox('取消')
  expect(sent('exercise/update')).toEqual([])
})

test('no category moves away from what it holds', async () => {
  const { accept, sent } = await openScreen(CourseCategories, { as: '平台运营' })
  accept('category/update')
  await press('修改', rowOf('摄影'))
  await press('二级目录', dialog())
  await choose('上级菜单', '后期', dialog())
  await press('确定')
  expect(toasts().at(-1)).toBe('请先移走该目录下的二级目录')
  await press('取消', dialog())
  await pressInBox('确定')

  await press('修改', rowOf('布光'))
  await press('一级目录', dialog())
  await press('确定')
  await expect.poll(box).toMatch(/还有 \d+ 门课程。仍要改为一级目录吗/)
  await pressInBox('取消')
  expect(sent('category/update')).toEqual([])
})
