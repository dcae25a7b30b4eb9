import { expect, test } from 'vitest'
import { press, pressInBox, rowOf } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import FileLibrary from './files/FileLibrary.vue'

test('a folder goes with its files after a question, also at a service that deletes whatever it is told', async () => {
  const { answer, sent, records } = openStudio()
  answer(/studio\/file\/del/, { code: 1, msg: '成功' })
  const files = records.collection('libraryFiles')
  const [folder] = files.where({ storeId: 1, fileName: '活动海报' })
  files.insert({ ...files.where({ fileName: '新员工入职资料.zip' })[0]!, id: undefined, parentId: folder!.id })
  await openScreen(FileLibrary)
  await press('删除', rowOf('活动海报'))
  await expect.poll(() => document.body.textContent).toContain('“活动海报”里还有文件')
  await pressInBox('取消')
  expect(sent(/studio\/file\/del/)).toEqual([])
})
