import { expect, test } from 'vitest'
import { layOut, type RowAction } from './rowAction'

const run = () => {}
const actions: RowAction<{ isDone: boolean }>[] = [
  { text: '导入', run },
  { text: '同步照片', isSeldom: true, run },
  { text: '看版完成', run },
  { text: '打印单据', shown: ({ isDone }) => isDone, run },
  { text: '安排工作', isSeldom: true, run },
]

test.each([
  [522, true, '导入 同步照片 看版完成 打印单据 安排工作'],
  [521, true, '导入 同步照片 看版完成 打印单据'],
  [348, true, '导入 看版完成 打印单据'],
  [270, true, '导入 看版完成 打印单据'],
  [417, false, '导入 同步照片 看版完成 打印单据 安排工作'],
  [200, true, '导入 看版完成'],
  [10, true, '导入'],
])('in %i px, with a finished row %s, there stay in sight: %s', (room, isDone, texts) => {
  const { inSight, folded } = layOut(actions, [{ isDone: false }, { isDone }], room)
  expect(inSight.map(({ text }) => text).join(' ')).toBe(texts)
  expect(folded).toEqual(actions.filter((action) => !inSight.includes(action)))
})
