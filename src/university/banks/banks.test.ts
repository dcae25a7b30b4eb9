import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, opens, press, pressInBox, rowOf, settled, tick, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import BankManage from './BankManage.vue'

test('the operator keeps the banks of all, a store its own', async () => {
  await openScreen(BankManage)
  expect(cellsOf('湖滨店新人必知')).toMatchObject({ 题目数量: '2' })
  await press('Kestrow题库')
  await press('查看', rowOf('布光基础'))
  expect(document.body.textContent).not.toContain('添加题目')
  await press('返回')
  await press('门店题库')
  await press('添加题库')
  await type('题库名称：', '化妆入门', dialog())
  await press('确定')
  await press('导入', rowOf('化妆入门'))
  await press('添加题目')
  await press('确定')
  expect(toasts().at(-1)).toBe('题目信息不能为空')
  await choose('题目类型：', '判断题')
  await type('题目信息：', '上妆前要先清洁')
  dialog()!.querySelector<HTMLElement>('.el-radio input')!.click()
  await press('确定')
  expect(cellsOf('上妆前要先清洁')).toMatchObject({ 题目类型: '判断题' })
})

test('a bank is deleted once the user knows how many questions go with it', async () => {
  const { accept, sent } = await openScreen(BankManage)
  accept(/bank.delete/)
  await press('删除', rowOf('湖滨店新人必知'))
  await expect.poll(() => document.body.textContent).toContain('“湖滨店新人必知”里还有 2 道题目。')
  await pressInBox('取消')
  expect(sent(/bank.delete/)).toEqual([])
})

test('a spreadsheet brings its good questions and names the other rows; ticked ones go together', async () => {
  const { records, loseAnswer } = await openScreen(BankManage, {
    beyond: ['question/importExcel data(*)'],
    keepsKeys: true,
  })
  await press('导入', rowOf('湖滨店新人必知'))
  const upload = async (rows: string[][]) => {
    const head = ['题目类型', '题目信息', '选项A', '选项B', '正确答案']
    const book = utils.book_new(utils.aoa_to_sheet([head, ...rows]))
    const file = new File([write(book, { type: 'buffer' }) as BlobPart], '题目.xlsx')
    const input = document.querySelector<HTMLInputElement>('input[type=file]')!
    Object.defineProperty(input, 'files', { value: [file], configurable: true })
    input.dispatchEvent(new Event('change'))
    await settled()
  }
  await press('批量导入')
  await opens('点击上传')
  await upload([
    ['单选题', '一共几盏灯？', '一', '二', 'B'],
    ['单选题', '哪盏最亮？', '主灯', '辅灯', 'C'],
    ['多选题', '哪些灯要预热？', '主灯', '辅灯', 'ｂ、A'],
    ['单选题', '哪盏先关？', '主灯', '辅灯', 'AB'],
    ['单选题', '哪盏后关？', '', '辅灯', 'B'],
    ['判断题', '灯会变热', '', '', 'A'],
    ['选择题', '灯在哪里？', '左', '右', 'A'],
  ])
  const told = document.querySelector('.el-message-box__message')!.textContent
  expect(told.split('\n')).toEqual([
    '成功导入2道题，5行未能导入：',
    '第3行：正确答案应为已有选项的字母',
    '第5行：单选题只能有一个正确答案',
    '第6行：选项A内容不能为空',
    '第7行：判断题的正确答案应为“正确”或“错误”',
    '第8行：题目类型应为单选题、多选题、判断题、问答题之一',
  ])
  await pressInBox('确定')
  expect(records.collection('questions').where({ stem: '哪些灯要预热？' })).toMatchObject([{ answer: 'AB' }])
  await tick('一共几盏灯？', '哪些灯要预热？')
  await press('批量删除')
  await pressInBox('确定')
  expect(() => rowOf('一共几盏灯？')).toThrow()
  expect(rowOf('本店每周一上午盘点服装')).toBeTruthy()

  loseAnswer('importExcel')
  await press('批量导入')
  await opens('点击上传')
  await upload([['判断题', '灯要先预热', '', '', '正确']])
  expect(toasts().at(-1)).toBe('成功导入1道题')
  expect(records.collection('questions').where({ stem: '灯要先预热' })).toHaveLength(1)
})

test('two people who correct one question keep the words of both', async () => {
  const { records } = await openScreen(BankManage)
  const stem = '本店每周一上午盘点服装。'
  const [question] = records.collection('questions').where({ stem })
  await press('导入', rowOf('湖滨店新人必知'))
  await press('编辑', rowOf(stem))
  records.collection('questions').patch(question!.id, { analysis: '九点开始' })
  await type('题目信息：', '本店每周二上午盘点服装。')
  await press('确定')
  expect(records.collection('questions').find(question!.id)).toMatchObject({
    stem: '本店每周二上午盘点服装。',
    analysis: '九点开始',
  })
})

test('a question stays with its answer when two people change it', async () => {
  const { records, sent } = await openScreen(BankManage)
  const [question] = records.collection('questions').where({ stem: '本店每周一上午盘点服装。' })
  await press('导入', rowOf('湖滨店新人必知'))
  await press('编辑', rowOf(question!.stem))
  records.collection('questions').patch(question!.id, { answer: '错误' })
  await type('题目信息：', '本店每周二上午盘点服装。')
  await press('确定')
  expect(document.querySelector('.el-message-box')?.textContent).toContain('同事也修改了题目')
  expect(sent(/question.save/)).toEqual([])
})
