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

type NamedCodes = Record<string, string | number>
type NamedEntries = Record<string, CodeEntry>
type Label = string | Omit<CodeEntry, 'code'>

interface CodeNames<Codes extends NamedCodes> {
  /** The codes by name, for what is sent. */
  codes: Readonly<Codes>
  /** Whether a code is one of these. */
  is: (code: unknown, ...names: (keyof Codes)[]) => boolean
}

/** Codes as texts, for a service that sends or reads them so. */
export const asTexts = <const Codes extends Record<string, number>>(codes: Codes) =>
  Object.fromEntries(Object.entries(codes).map(([name, code]) => [name, String(code)])) as {
    readonly [Name in keyof Codes]: `${Codes[Name]}`
  }

const labelled = (codes: NamedCodes, labels: Record<string, Label>) =>
  Object.entries(labels).map(([name, label]): [string, CodeEntry] => [
    name,
    { code: codes[name]!, ...(typeof label === 'string' ? { text: label } : label) },
  ])

/**
 * The one home of a list of codes. Servers send the same code as a number here and as text there, so codes are compared
 * as texts. An unknown one is shown when it is a word; a number would say nothing.
 *
 *     export const examStates = codeTable({ toMark: { code: 4, text: '待批阅' }, … })
 *     examStates.is(exam.status, 'toMark')
 *     type ExamState = CodeOf<typeof examStates>
 *
 * Codes that the demo studio knows, too, stand in `facts/`; here they get their texts, in the order in which they are
 * offered:
 *
 *     export const auditStates = codeTable(codes.auditStates, { open: '未审核', passed: '审核通过' })
 *
 * Codes that are only shown and chosen need no names: a plain list will do.
 */
export function codeTable<const Code extends string | number>(entries: readonly CodeEntry<Code>[]): CodeTable<Code>
export function codeTable<const Entries extends NamedEntries>(
  entries: Entries,
): CodeTable<Entries[keyof Entries]['code']> & CodeNames<{ [Name in keyof Entries]: Entries[Name]['code'] }>
export function codeTable<const Codes extends NamedCodes, Name extends keyof Codes>(
  codes: Codes,
  labels: Record<Name, Label>,
): CodeTable<Codes[Name]> & CodeNames<Pick<Codes, Name>>
export function codeTable(given: readonly CodeEntry[] | NamedEntries | NamedCodes, labels?: Record<string, Label>) {
  if (Array.isArray(given)) return tableOf(given)
  const named = labels ? labelled(given as NamedCodes, labels) : Object.entries(given as NamedEntries)
  const codes = Object.fromEntries(named.map(([name, { code }]) => [name, code]))
  return {
    ...tableOf(named.map(([, entry]) => entry)),
    codes,
    is: (code: unknown, ...names: string[]) => names.some((name) => String(codes[name]) === String(code)),
  }
}

export type CodeOf<Table> = Table extends { entries: readonly CodeEntry<infer Code>[] } ? Code : never
