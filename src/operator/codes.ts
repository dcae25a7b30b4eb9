import type { codeTable } from '@/core/blocks'

/** For columns in which a code that isn't known shows nothing. */
export const onlyKnown = ({ entries, text, color }: Omit<ReturnType<typeof codeTable<string>>, 'is'>) => ({
  text: (code: unknown) => (entries.some((entry) => entry.code === String(code)) ? text(code) : ''),
  color,
})
