export interface CodeEntry<Code extends string | number> {
  code: Code
  text: string
  /** A colour of the theme, for tags and dots. */
  color?: 'success' | 'warning' | 'danger' | 'info' | 'primary'
}

/**
 * The one home of a list of codes. Servers send the same code as a number here and as text there, so codes are compared
 * as texts. An unknown one is shown when it is a word; a number would say nothing.
 *
 *     export const stageStatus = codeTable([{ code: '0', text: '未开始' }, …])
 *     type StageStatus = CodeOf<typeof stageStatus>
 */
export function codeTable<const Code extends string | number>(entries: readonly CodeEntry<Code>[]) {
  const find = (code: unknown) => entries.find((entry) => String(entry.code) === String(code))
  return {
    entries,
    /** For select boxes. */
    options: entries.map(({ code, text }) => ({ value: code, label: text })),
    text: (code: unknown) => find(code)?.text ?? String(code ?? '').replace(/^-?\d+$/, ''),
    color: (code: unknown) => find(code)?.color,
    is: (code: unknown, expected: Code) => String(code) === String(expected),
  }
}

export type CodeOf<Table> = Table extends { entries: readonly CodeEntry<infer Code>[] } ? Code : never
