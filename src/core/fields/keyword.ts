import { halfWidth, mobileIn } from './typedText'

/**
 * What is searched for when somebody has typed or pasted this: numbers without blanks between their digits, phones without
 * +86, dashes or the quote that spreadsheets put before them, the last digits alone of one with stars, and nothing that
 * can't be seen, as phone books put it around their numbers. Marks stay as names have them.
 */
export const keywordOf = (text: string) =>
  text
    .replaceAll(/[０-９Ａ-Ｚａ-ｚ＋]/g, halfWidth)
    .replaceAll(/\p{Cf}/gu, '')
    .trim()
    .replace(/^['‘’`](?=[\dA-Z])/, '')
    .replace(/^(?:\+|00)86\s*(?=1)/, '')
    .replace(/^1[\d\s-]+$/, (numbers) => mobileIn(numbers) ?? numbers)
    .replaceAll(/(?<=\d)\s+(?=\d)/g, '')
    .replace(/^\d+\*{3,}(?=\d+$)/, '')
