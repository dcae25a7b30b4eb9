import { pictureOf } from './picture'

/** What an A4 sheet carries between its margins, in mm. */
const sheet = { width: 170, height: 257, margin: 10 }

/** Cuts a picture into strips of rows, one per sheet. */
export function sheetStrips(width: number, height: number) {
  const most = Math.floor((sheet.height * width) / sheet.width)
  const strips: { top: number; height: number }[] = []
  for (let top = 0; most > 0 && top < height; top += most) strips.push({ top, height: Math.min(most, height - top) })
  return strips
}

function cut(picture: HTMLCanvasElement, top: number, height: number) {
  const strip = document.createElement('canvas')
  Object.assign(strip, { width: picture.width, height })
  strip.getContext('2d')!.drawImage(picture, 0, -top)
  return strip
}

/** Saves an element as an A4 document, as pictures: its text would need embedded Chinese fonts. */
export async function saveAsPdf(element: HTMLElement, fileName: string) {
  const [{ canvas: picture }, { jsPDF }] = await Promise.all([pictureOf(element), import('jspdf')])

  const pdf = new jsPDF({ orientation: 'portrait', unit: 'mm', format: 'a4' })
  sheetStrips(picture.width, picture.height).forEach(({ top, height }, index) => {
    if (index) pdf.addPage()
    const shown = Math.min(sheet.height, (sheet.width * height) / picture.width)
    const jpeg = cut(picture, top, height).toDataURL('image/jpeg', 1)
    pdf.addImage(jpeg, 'JPEG', sheet.margin, sheet.margin, sheet.width, shown)
  })
  pdf.save(fileName)
}
