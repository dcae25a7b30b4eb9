import { expect, test } from 'vitest'
import { press, pressInBox, rowOf } from '@test/page'
import { openScreen, openStudio, type Role } from '@test/screen'
import ExamManage from './exams/ExamManage.vue'
import { universityScreens } from './routes'
import StudyPlans from './study-plans/StudyPlans.vue'

// The service would do whatever is sent here.
const box = () => [...document.querySelectorAll('.el-message-box')].at(-1)?.textContent ?? ''

/** What is deleted, and what people would lose with it. */
const table: [what: string, path: RegExp, loss: RegExp, as: Role, open: () => Promise<unknown>, row: string][] = [
  [
    'an exam',
    /exam\/delete/,
    /已有 \d+ 人参加.*答卷、成绩和学分/,
    '店长',
    () => openScreen(ExamManage),
    '新人上岗考核',
  ],
  ['a study plan', /studyplan\/del/, /进度和学分会一起删除/, '店长', () => openScreen(StudyPlans), '跟踪'],
  [
    'a run of a course',
    /schedule\/del/,
    /已有 \d+ 人报名/,
    '平台运营',
    () => openScreen(universityScreens, { route: '/vipSchedule' }),
    '第1期',
  ],
]
test.each(table)('%s in which people take part goes after a question', async (_what, path, loss, as, open, row) => {
  const { answer, sent } = openStudio({ as })
  answer(path, { code: 1, msg: '成功' })
  await open()
  await press('删除', rowOf(row))
  await pressInBox('确定')
  await expect.poll(box).toMatch(loss)
  await pressInBox('取消')
  expect(sent(path)).toEqual([])
})

test('whoever has begun an exam isn’t taken out of it by the way', async () => {
  const { answer, sent } = openStudio()
  answer('exam/update', { code: 1, msg: '成功' })
  await openScreen(ExamManage)
  await press('编辑', rowOf('一灯布光小测'))
  await press('移除', rowOf('周慧敏'))
  await press('保存')
  await expect.poll(box).toContain('周慧敏已经开始考试')
  await pressInBox('取消')
  expect(sent('exam/update')).toEqual([])
})
