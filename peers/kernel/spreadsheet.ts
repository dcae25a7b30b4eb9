import { utils, write } from '@e965/xlsx'

/** A reply that is a spreadsheet file; the first row holds the titles. */
export function spreadsheet(rows: unknown[][]): Response {
  const sheet = utils.aoa_to_sheet(rows)
  sheet['!cols'] = rows[0]?.map(() => ({ wch: 16 }))
  const file = write(utils.book_new(sheet, 'Sheet1'), {
    type: 'array',
    bookType: 'xlsx',
    compression: true,
  }) as ArrayBuffer
  return new Response(file, {
    headers: { 'content-type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
  })
}
