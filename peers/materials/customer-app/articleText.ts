import { picture, type Motif } from '../../demo-files'

/** The text of a demo article: its paragraphs, with a picture after the first. */
export function articleText(motif: Motif, title: string, paragraphs: string[]): string {
  const [first, ...rest] = paragraphs.map((text) => `<p>${text}</p>`)
  return [first, `<p><img src="${picture(motif, title)}" alt=""></p>`, ...rest].join('')
}
