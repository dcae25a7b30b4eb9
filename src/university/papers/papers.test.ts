import { expect, test } from 'vitest'
import { cellsOf, field, opens, press, rowOf, tick, type } from '@test/page'
import { openScreen } from '@test/screen'
import ExerciseManage from '../exercises/ExerciseManage.vue'
import PaperManage from './PaperManage.vue'

test('questions that stay on a paper keep their points when others are chosen', async () => {
  const { sent } = await openScreen(PaperManage)
  expect(() => rowOf('布光基础测验')).toThrow() // the operator's, which a store can't change
  await press('添加试卷')
  await type('试卷名称：', '入职测验')
  await press('选择试题')
  await opens('已选')
  await tick('客户到店后，第一件事是什么？', '选片前应该准备好什么？')
  const kind = field('选择类型')
  kind.focus()
  await type('选择类型', '选') // there are several, but nobody has searched by it
  kind.blur()
  await press('确定')
  await expect.poll(() => document.querySelector('.el-dialog')).toBeNull()
  await type('客户到店后，第一件事是什么？的分值', '2.5')
  await press('选择试题')
  await opens('已选')
  await tick('客户当天就可以带走全部底片。')
  await press('确定')
  await expect.poll(() => document.querySelector('.el-dialog')).toBeNull()
  expect(document.body.textContent).toContain('试卷总分12.5')
  await type('客户当天就可以带走全部底片。的分值', '0')
  await press('保存')
  expect(sent('paper/save')[0]).toMatchObject({
    totalNum: 3,
    totalScore: 7.5,
    paperQuestionList: [{ score: 2.5 }, { score: 5 }, { score: 0 }],
  })
  expect(cellsOf('入职测验')).toMatchObject({ 试题总数: '3', 总分: '7.5' })
})

test('a paper that two people edit keeps the questions of both', async () => {
  const { records } = await openScreen(PaperManage)
  const [paper] = records.collection('papers').where({ storeId: 1 })
  const ids = () =>
    records
      .collection('papers')
      .find(paper!.id)!
      .questions.map(({ questionId }) => questionId)
  const before = ids()
  const { id: questionId } = records
    .collection('questions')
    .all()
    .find(({ id, bankId }) => bankId && !before.includes(id))!
  await press('编辑', rowOf(paper!.paperName))
  await type('试卷名称：', '新人测验')
  records.collection('papers').patch(paper!.id, { questions: [...paper!.questions, { questionId, score: 3 }] })
  await press('保存')
  expect(records.collection('papers').find(paper!.id)!.paperName).toBe('新人测验')
  expect(ids()).toEqual([...before, questionId])
})

test('an exercise counts the questions of its banks', async () => {
  const { sent } = await openScreen(ExerciseManage)
  await press('添加练习')
  expect(document.activeElement).toBe(field('练习名称'))
  await type('练习名称：', '开门十分钟')
  await press('选择题库')
  await opens('已选')
  await tick('布光基础', '湖滨店新人必知')
  await press('确定')
  await expect.poll(() => document.querySelector('.el-dialog')).toBeNull()
  await press('选择人员')
  await opens('个人')
  await tick('周慧敏')
  await press('确定')
  await expect.poll(() => document.querySelector('.el-dialog')).toBeNull()
  await press('保存')
  expect(sent('exercise/save')[0]).toMatchObject({ num: 8, exerciseUserList: [{ userId: expect.any(Number) }] })
  await press('查看', rowOf('开门十分钟'))
  await opens('已做题数')
  expect(cellsOf('周慧敏')).toMatchObject({ 已做题数: '0' })
})
