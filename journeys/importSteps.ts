import type { Page } from 'playwright-core'
import { userOf } from './user'

/** In the dialog that asks for the files. A folder is given as its one path. */
export async function chooseFiles(
  page: Page,
  files: string[] | string,
  button = Array.isArray(files) ? '选择照片' : '选择文件夹',
) {
  const { press } = await userOf(page)
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(button)])
  await chooser.setFiles(files)
}

/** Presses 导入 in the row with this text, and gives the record's dialog once it can be typed into. */
export async function openRecord(page: Page, rowText: string) {
  const { press, rowOf } = await userOf(page)
  await press('导入', rowOf(rowText))
  const record = page.getByRole('dialog', { name: '记录：' }).filter({ visible: true })
  await record.getByRole('button', { name: '确定', disabled: false }).waitFor()
  return record
}

/** From a stage's list to the files being on their way, with the record as it is offered. */
export async function importFiles(page: Page, rowText: string, files: string[] | string) {
  const { press } = await userOf(page)
  await press('确定', await openRecord(page, rowText))
  await chooseFiles(page, files)
}
