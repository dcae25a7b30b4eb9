import { read, SSF, utils } from '@e965/xlsx'
import { dayAfter, dayOf, momentOf } from './days'

/** Spreadsheets keep a day as a number, unless it was typed in a way that they don't know. */
function textOf(cell: unknown, isDay: boolean) {
  if (isDay && typeof cell === 'number' && cell < 100_000) return SSF.format('yyyy-mm-dd', cell) as string
  return String(cell ?? '').trim()
}

/** A typed day as records keep it; empty for what is none. */
export function dayIn(text: string) {
  const day = dayOf(momentOf(text.replaceAll(/[/.年月]/g, '-')))
  return day && !Number.isNaN(Date.parse(day)) && dayAfter(0, day) === day ? day : ''
}

/** A CSV file has nothing but texts, and numbers among them keep their zeros. */
const bookIn = async (file: File) =>
  /\.csv$/i.test(file.name) ? read(await file.text(), { type: 'string', raw: true }) : read(await file.arrayBuffer())

interface Template<Field extends string> {
  titles: Record<Field, string>
  /** By their titles a file made after the template is known. */
  needed: NoInfer<Field>[]
  days: readonly NoInfer<Field>[]
}

/** The filled lines below the titles, with their numbers; undefined for a file that isn't made after the template. */
export async function linesOf<Field extends string>(
  file: File | string | null,
  { titles, needed, days }: Template<Field>,
) {
  if (!file || typeof file === 'string') return undefined
  let rows: unknown[][]
  try {
    const { Sheets, SheetNames } = await bookIn(file)
    rows = utils.sheet_to_json(Sheets[SheetNames[0]!]!, { header: 1, blankrows: true })
  } catch {
    return undefined
  }
  const [titleRow = [], ...rest] = rows
  const head = titleRow.map((title) => textOf(title, false))
  if (!needed.every((field) => head.includes(titles[field]))) return undefined
  const fields = Object.keys(titles) as Field[]
  return rest
    .map((row, index) => ({
      rowNum: index + 2,
      line: Object.fromEntries(
        fields.map((field) => [field, textOf(row[head.indexOf(titles[field])], days.includes(field))]),
      ) as Record<Field, string>,
    }))
    .filter(({ line }) => fields.some((field) => line[field]))
}
