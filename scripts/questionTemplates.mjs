// Writes the spreadsheets in which questions are filled in: for banks, and for courses, where they have points.
import { mkdirSync, writeFileSync } from 'node:fs'
import { utils, write } from '@e965/xlsx'

const titles = ['题目类型', '题目信息', '选项A', '选项B', '选项C', '选项D', '选项E', '正确答案', '答案解析']
const examples = [
  ['单选题', '柔光箱离人物越近，光线会怎样？', '越硬', '越柔', '没有变化', '', '', 'B', '光源相对变大，所以更柔'],
  ['多选题', '选片前应该准备好什么？', '初修好的照片', '订单信息', '收据本', '', '', 'AB', ''],
  ['判断题', '闪光灯可以直射新生儿的眼睛。', '', '', '', '', '', '错误', ''],
  ['问答题', '客户觉得加挑太贵，你会怎样回应？', '', '', '', '', '', '先理解客户的预算，再帮他取舍', ''],
]

const folder = 'public/static/template'
mkdirSync(folder, { recursive: true })
for (const { name, hasPoints } of [
  { name: 'QuestionSample.xls', hasPoints: false },
  { name: 'CourseQuestionSample.xls', hasPoints: true },
]) {
  const rows = hasPoints ? [titles.concat('分数'), ...examples.map((row) => row.concat(10))] : [titles, ...examples]
  const sheet = utils.aoa_to_sheet(rows)
  sheet['!cols'] = rows[0].map((title) => ({ wch: title === '题目信息' ? 40 : 14 }))
  const book = utils.book_new(sheet, '题目')
  writeFileSync(`${folder}/${name}`, write(book, { type: 'buffer', bookType: 'biff8' }))
}
