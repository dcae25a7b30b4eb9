import { styleElement } from './blocks/styles'
import { papers, sheetWidth, type Paper } from './papers'
import { picturePatience } from './sheetCopy'

/** Some browsers come back from their dialog before they have read the page. */
const readingTime = 60_000

/** Opens the browser's own print dialog for a hidden frame: the page, and what is typed in it, stay as they are. */
export async function browserPrint(copy: HTMLElement, paper: Paper) {
  const frame = document.createElement('iframe')
  frame.title = '打印'
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals')
  frame.inert = true
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  frame.srcdoc = `<!doctype html><html lang="zh-CN"><meta charset="UTF-8">${styleElement()}
    <style>@page { ${papers[paper].browserPage} } @page across { size: landscape; margin: 10mm }
      body { max-width: ${sheetWidth(paper)}mm; margin: 0 }</style>
    ${copy.outerHTML}`
  await new Promise((resolve) => {
    frame.addEventListener('load', resolve)
    setTimeout(resolve, picturePatience)
    document.body.append(frame)
  })
  frame.contentWindow!.print()
  setTimeout(() => frame.remove(), readingTime)
}
