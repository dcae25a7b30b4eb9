import { expect, test } from 'vitest'
import { choose, click, dialog, press, rowOf, settled, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import ImageTasks from './ImageTasks.vue'

const rows = () => [...document.querySelectorAll('.grid-row')]
const openTab = (text: string) =>
  click([...document.querySelectorAll('[role=tab]')].find((tab) => tab.textContent.includes(text)))

async function fromMenu(row: Element, text: string) {
  row.querySelector('td')!.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, clientX: 9, clientY: 9 }))
  await settled()
  await click(
    [...document.querySelectorAll('.mx-context-menu-item')].findLast((item) => item.textContent.trim() === text),
  )
}

test('three waiting tasks can be pinned, and the last pinned is the next to start', async () => {
  const { records, sent } = await openScreen(ImageTasks)
  await openTab('同步队列')
  const last = rows().at(-1)!.querySelector('[data-field=orderNum]')!.textContent.trim()
  await fromMenu(rowOf(last), '置顶')
  expect([toasts(), sent('toTop')]).toEqual([['最多只能置顶3条数据'], []])

  await fromMenu(rows()[1]!, '取消置顶')
  await fromMenu(rowOf(last), '置顶')
  expect(rows()[1]!.textContent).toContain(`${last}（置顶）`)
  const waiting = records.collection('uploadRecords').where({ type: 2, importStatus: 0 })
  expect(waiting.toSorted((one, other) => one.startsAt - other.startsAt)[0]).toBe(waiting.at(-1))
})

test('a kind keeps its stage in another queue; finished tasks lead to their failures', async () => {
  const { records, sent } = await openScreen(ImageTasks)
  records.collection('photos').patch(records.collection('uploadRecords').find(1)!.errors[1]!.photoId!, {
    imgName: '全家 #1.jpg',
  })
  await openTab('上传队列')
  await choose('操作阶段', '初修自动上传云端')
  await press('查询')
  expect(rows().map((row) => row.textContent)).toEqual([expect.stringContaining('等待上传')])

  await openTab('导入队列')
  expect(sent('getUploadIngRecords').at(-1)).toMatchObject({ importStatus: '1', type: '0', status: 1, pushType: 0 })
  await openTab('已完成')
  expect(rows().every((row) => row.textContent.includes('导入初修'))).toBe(true)
  await press('失败:3')
  await expect.poll(() => dialog()?.textContent, { timeout: 20_000 }).toContain('文件已损坏')
  expect(dialog()!.querySelector('img')!.src).toMatch(/%20%231\.jpg$/)
})
