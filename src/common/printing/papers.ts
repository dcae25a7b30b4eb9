import { localText, localValue } from '@/core/storage'

/** What differs between the three-part form and A4. */
export const papers = {
  voucher: {
    /** This workstation's printer for it, as the print service names it. */
    ownPrinter: localText('localTriplicate'),
    storePrinter: 'printerTriplicate',
    unchosenText: '请设置三联单打印机',
    browserPage: 'size: landscape; margin: 6mm 6mm 5mm',
  },
  a4: {
    ownPrinter: localText('localPrinterA4'),
    storePrinter: 'printerA4',
    unchosenText: '请设置A4打印机',
    browserPage: 'size: portrait; margin: 9mm 5mm 8mm',
  },
} as const
export type Paper = keyof typeof papers

/** Width and height of this workstation's three-part form, in tenths of a millimetre. */
export const formSize = localValue<{ w: number; h: number }>('SLSize')
export const usualFormSize = { w: 2170, h: 970 }

/** In millimetres. */
export function voucherPage() {
  const stored = formSize.get()
  const { w, h } = stored && stored.w > 0 && stored.h > 0 ? stored : usualFormSize
  return { width: w / 10, height: h / 10 }
}

/** The millimetres that a sheet has between the margins. */
export const sheetWidth = (paper: Paper) => (paper === 'a4' ? 200 : voucherPage().width - 12)

export const hasOwnPrinters = () => Object.values(papers).some(({ ownPrinter }) => ownPrinter.get())
