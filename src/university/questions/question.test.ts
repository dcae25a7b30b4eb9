import { expect, test } from 'vitest'
import { questionSums, readAnswer, readQuestion } from './question'
import { blankQuestion, markRight, questionFault, questionForm, sentQuestion, type QuestionForm } from './questionForm'

test('options and answers are read as each service writes them', () => {
  const choices = JSON.stringify({ A: '柔光箱', B: '反光板' })
  expect(readQuestion({ type: 1, choices, answer: 'AB' })).toMatchObject({
    options: [
      { key: 'A', text: '柔光箱' },
      { key: 'B', text: '反光板' },
    ],
    answer: ['A', 'B'],
  })
  expect(readQuestion({ type: '2', choices: null }).options?.map(({ key }) => key)).toEqual(['正确', '错误'])
  expect(readQuestion({ type: 2, choices: '对,错' }).options?.map(({ key }) => key)).toEqual(['对', '错'])
  expect(readQuestion({ type: 0, choices: '{"A":' }).options).toBeUndefined()
  for (const written of ['C,A', 'c、a', 'CA']) expect(readAnswer(1, written)).toEqual(['C', 'A'])
  expect(readAnswer(3, '')).toEqual([])
  expect(
    questionSums([
      { type: 0, score: 0.1 },
      { type: '3', score: '0.2' },
    ]),
  ).toMatchObject({ wdNum: 1, totalScore: 0.3 })
})

test('an option that goes takes its mark along, and a stored question comes back as it was', () => {
  const form: QuestionForm = { ...blankQuestion(), stem: '主灯放在哪里？' }
  expect(questionFault(form)).toBe('选项A内容不能为空')
  form.options.forEach((option, place) => (option.text = `位置${place + 1}`))
  expect(questionFault(form)).toBe('请选择正确答案')
  markRight(form, 1, true)
  markRight(form, 2, true)
  form.options.splice(1, 1)
  const sent = sentQuestion(form, 7, 3)
  expect(sent).toMatchObject({ answer: 'B', choices: '{"A":"位置1","B":"位置3","C":"位置4"}' })
  expect(questionForm({ ...sent, id: 7, createTime: '' })).toEqual(form)
  expect(questionFault({ ...blankQuestion(), type: 2, stem: '灯要先预热' })).toBe('题目答案不能为空')
})

test.each([
  [['布光', '构图'], 0, undefined],
  [['布光'], 0, '选项B内容不能为空'],
  [['布光', '构图', '', '道具'], 0, '选项C内容不能为空'],
  [['布光', '构图'], 2, '选项C内容不能为空'],
])('of the options %j, with %i as the right one, this is missing: %s', (texts, right, fault) => {
  const form: QuestionForm = { ...blankQuestion(), stem: '先做什么？' }
  for (const [place, text] of texts.entries()) form.options[place]!.text = text
  markRight(form, right, true)
  expect(questionFault(form)).toBe(fault)
  if (!fault) expect(sentQuestion(form, '', 3).choices).toBe('{"A":"布光","B":"构图"}')
})
