import { utils, write } from '@e965/xlsx'

/** A reply that is a spreadsheet file; the first row holds the titles. One that the browser fetches itself needs a name. */
export function spreadsheet(rows: unknown[][], fileName?: string): Response {
  const isOldFormat = fileName?.endsWith('.xls')
  const sheet = utils.aoa_to_sheet(rows)
  sheet['!cols'] = rows[0]?.map(() => ({ wch: 16 }))
  const file = write(utils.book_new(sheet, 'Sheet1'), {
    type: 'array',
    bookType: isOldFormat ? 'xls' : 'xlsx',
    compression: true,
  }) as ArrayBuffer
  return new Response(file, {
    headers: {
      'content-type': isOldFormat
        ? 'application/vnd.ms-excel'
        : 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
      ...(fileName && { 'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(fileName)}` }),
    },
  })
}
