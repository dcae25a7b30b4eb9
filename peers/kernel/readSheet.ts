import { read, SSF, utils, type CellObject } from '@e965/xlsx'
import { dayAfter, dayOf, momentOf } from './days'

/** A typed day as records keep it; empty for what is none. */
export function dayIn(text: string) {
  const day = dayOf(momentOf(text.replaceAll(/[/.年月]/g, '-')))
  return day && !Number.isNaN(Date.parse(day)) && dayAfter(0, day) === day ? day : ''
}

/** A typed number, with its unit and the marks between thousands: "￥1,299.00", "10分". Undefined for what is none. */
export function numberIn(text: string) {
  const plain = text.normalize('NFKC').replaceAll(/[¥\s]|,(?=\d{3}(?!\d))|[元分]$/g, '')
  return /^-?\d+(\.\d+)?$/.test(plain) ? Number(plain) : undefined
}

/** Sheets keep days and times as numbers too; the format of a cell tells what people see. */
function momentText(value: number, format: string, shown: string, isFrom1904: boolean) {
  const parts = format.replaceAll(/"[^"]*"|\[[^\]]*\]|\\./g, '')
  const finest = /s/i.test(parts) ? 'hh:mm:ss' : 'hh:mm'
  const clock = /h/i.test(parts) ? finest : ''
  const day = /[yd]/i.test(parts) ? 'yyyy-mm-dd' : ''
  if (!day && !clock) return shown
  return SSF.format(`${day} ${clock}`.trim(), value, { date1904: isFrom1904 }) as string
}

/** A cell as people see it, but days in the form that records keep, and numbers without the marks between their digits. */
function shownText(cell: CellObject | undefined, isFrom1904: boolean): string {
  const { v: value, w: written, z: format = 'General' } = cell ?? {}
  const shown = String(written ?? value ?? '').trim()
  if (typeof value !== 'number') return shown
  if (SSF.is_date(String(format))) return momentText(value, String(format), shown, isFrom1904)
  const digits = shown.replaceAll(/[^\d.]/g, '')
  if (digits && Number(digits) === value) return digits
  // long numbers are shown as 1.38E+13 where their column is narrow
  return /\dE\+?\d/.test(shown) || format === 'General' ? String(Number(value.toPrecision(15))) : shown
}

/** Chinese spreadsheets save CSV files in their own code, unless they are told otherwise. */
function textIn(bytes: ArrayBuffer) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}

/** A CSV file has nothing but texts, and numbers among them keep their zeros. */
async function bookIn(file: File) {
  const bytes = await file.arrayBuffer()
  return /\.csv$/i.test(file.name)
    ? read(textIn(bytes), { type: 'string', raw: true })
    : read(bytes, { cellNF: true, cellText: true })
}

/** The texts of the first sheet, row by row, as they are numbered there. */
async function rowsOf(file: File) {
  const { Sheets, SheetNames, Workbook } = await bookIn(file)
  const sheet = Sheets[SheetNames[0]!]!
  const { e: end } = utils.decode_range(sheet['!ref'] ?? 'A1')
  return Array.from({ length: end.r + 1 }, (_, r) =>
    Array.from({ length: end.c + 1 }, (__, c) =>
      shownText(sheet[utils.encode_cell({ r, c })] as CellObject | undefined, Workbook?.WBProps?.date1904 === true),
    ),
  )
}

interface Template<Field extends string> {
  titles: Record<Field, string>
  /** By their titles a file made after the template is known. */
  needed: NoInfer<Field>[]
}

/** The filled lines below the titles, with their numbers; undefined for a file that isn't made after the template. */
export async function linesOf<Field extends string>(file: File | string | null, { titles, needed }: Template<Field>) {
  if (!file || typeof file === 'string') return undefined
  let rows: string[][]
  try {
    rows = await rowsOf(file)
  } catch {
    return undefined
  }
  const [head = [], ...rest] = rows
  if (!needed.every((field) => head.includes(titles[field]))) return undefined
  const fields = Object.keys(titles) as Field[]
  return rest
    .map((row, index) => ({
      rowNum: index + 2,
      line: Object.fromEntries(fields.map((field) => [field, row[head.indexOf(titles[field])] ?? ''])) as Record<
        Field,
        string
      >,
    }))
    .filter(({ line }) => fields.some((field) => line[field]))
}

export interface BadLine {
  rowNum: number
  reason: string
}
const mostNamed = 20

/** For replies that have only a text: what came in, and below it each row that didn't, with its reason. */
export function importReport(done: string, badLines: BadLine[]) {
  if (!badLines.length) return done
  const named = badLines.slice(0, mostNamed).map(({ rowNum, reason }) => `第${rowNum}行：${reason}`)
  const rest = badLines.length > mostNamed ? ['……'] : []
  return [`${done}，${badLines.length}行未能导入：`, ...named, ...rest].join('\n')
}
