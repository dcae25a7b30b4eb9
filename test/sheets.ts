import { read, utils } from '@e965/xlsx'
import { vi } from 'vitest'
import { press } from './page'

/** Presses a button that makes the page write a spreadsheet: the file's name, and its lines by the titles above them. */
export async function exportedBy(button: string) {
  const files = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:export')
  const links = vi.spyOn(HTMLAnchorElement.prototype, 'click')
  try {
    await press(button)
    const link = await vi.waitUntil(() => links.mock.contexts[0] as HTMLAnchorElement | undefined, 15_000)
    const book = read(await (files.mock.calls[0]![0] as Blob).arrayBuffer())
    return { name: link.download, lines: utils.sheet_to_json<Record<string, unknown>>(book.Sheets.Sheet1!) }
  } finally {
    files.mockRestore()
    links.mockRestore()
  }
}
