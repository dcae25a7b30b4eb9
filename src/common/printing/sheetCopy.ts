import { styleElement } from './blocks/styles'
import { sheetWidth, type Paper } from './papers'

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement
const fieldsIn = (root: Element) => [...root.querySelectorAll<Field>('input, textarea, select')]
export const picturePatience = 15_000

function shownBy(field: Field) {
  if (field instanceof HTMLSelectElement) return field.selectedOptions[0]?.text ?? ''
  if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) return field.checked ? '☑' : '☐'
  return field.value
}

function paperForm(sheet: HTMLElement) {
  const copy = sheet.cloneNode(true) as HTMLElement
  const texts = fieldsIn(sheet).map(shownBy)
  for (const [place, field] of fieldsIn(copy).entries()) {
    if (field.closest('.no-print')) continue
    const text = Object.assign(document.createElement('span'), { textContent: texts[place] })
    text.style.whiteSpace = 'pre-wrap'
    ;(field.closest('.el-input, .el-textarea') ?? field).replaceWith(text)
  }
  for (const part of copy.querySelectorAll('.no-print')) part.remove()
  dropComments(copy)
  for (const picture of copy.querySelectorAll('img')) {
    picture.removeAttribute('loading')
    picture.setAttribute('src', picture.src) // in full: the print service fetches it by itself
  }
  return copy
}

function dropComments(node: Node) {
  for (const child of [...node.childNodes]) {
    if (child.nodeType === Node.COMMENT_NODE) child.remove()
    else dropComments(child)
  }
}

/** Ends when each has arrived or failed; one that does neither holds nothing up for long. */
const picturesLoaded = (root: ParentNode) =>
  Promise.race([
    Promise.allSettled([...root.querySelectorAll('img')].map((picture) => picture.decode())),
    new Promise((resolve) => setTimeout(resolve, picturePatience)),
  ])

/**
 * The sheet as it goes onto paper, laid out beyond the view: in the paper's width, out of reach of the page's styles,
 * with texts in place of fields, without what stays on the screen. The sheet itself is left as it is.
 */
export async function sheetCopy(sheet: HTMLElement, paper: Paper) {
  const holder = document.createElement('div')
  holder.style.cssText = 'all:initial;position:fixed;top:0;left:-10000px'
  holder.inert = true
  const root = holder.attachShadow({ mode: 'open' })
  root.innerHTML = styleElement()

  const element = paperForm(sheet)
  const page = document.createElement('div')
  page.style.cssText = `width:${sheetWidth(paper)}mm;padding:6mm`
  root.appendChild(page).append(element)
  document.body.append(holder)
  await picturesLoaded(element)
  return { element, /** With margins around it. */ page, remove: () => holder.remove() }
}
export type SheetCopy = Awaited<ReturnType<typeof sheetCopy>>
