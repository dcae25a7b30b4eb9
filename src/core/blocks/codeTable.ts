export interface CodeEntry<Code extends string | number = string | number> {
  code: Code
  text: string
  /** A colour of the theme, for tags and dots. */
  color?: 'success' | 'warning' | 'danger' | 'info' | 'primary'
}

function tableOf<Code extends string | number>(entries: readonly CodeEntry<Code>[]) {
  const find = (code: unknown) => entries.find((entry) => String(entry.code) === String(code))
  return {
    entries,
    /** For select boxes. */
    options: entries.map(({ code, text }) => ({ value: code, label: text })),
    has: (code: unknown) => find(code) !== undefined,
    text: (code: unknown) => find(code)?.text ?? String(code ?? '').replace(/^-?\d+$/, ''),
    color: (code: unknown) => find(code)?.color,
  }
}
export type CodeTable<Code extends string | number> = ReturnType<typeof tableOf<Code>>

type NamedEntries = Record<string, CodeEntry>
interface CodeNames<Entries extends NamedEntries> {
  /** The codes by name, for what is sent. */
  codes: { readonly [Name in keyof Entries]: Entries[Name]['code'] }
  /** Whether a code is one of these. */
  is: (code: unknown, ...names: (keyof Entries)[]) => boolean
}

/**
 * The one home of a list of codes. Servers send the same code as a number here and as text there, so codes are compared
 * as texts. An unknown one is shown when it is a word; a number would say nothing.
 *
 *     export const examStates = codeTable({ toMark: { code: 4, text: '待批阅' }, … })
 *     examStates.is(exam.status, 'toMark')
 *     type ExamState = CodeOf<typeof examStates>
 *
 * Codes that are only shown and chosen need no names: a plain list will do.
 */
export function codeTable<const Code extends string | number>(entries: readonly CodeEntry<Code>[]): CodeTable<Code>
export function codeTable<const Entries extends NamedEntries>(
  entries: Entries,
): CodeTable<Entries[keyof Entries]['code']> & CodeNames<Entries>
export function codeTable(entries: readonly CodeEntry[] | NamedEntries) {
  if (Array.isArray(entries)) return tableOf(entries)
  const named = Object.entries(entries as NamedEntries)
  const codes = Object.fromEntries(named.map(([name, { code }]) => [name, code]))
  return {
    ...tableOf(named.map(([, entry]) => entry)),
    codes,
    is: (code: unknown, ...names: string[]) => names.some((name) => String(codes[name]) === String(code)),
  }
}

export type CodeOf<Table> = Table extends { entries: readonly CodeEntry<infer Code>[] } ? Code : never
