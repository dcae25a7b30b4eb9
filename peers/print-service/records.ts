import type { PrintCall } from '../../src/common/printing/engine/printService'
import type { Studio } from '../kernel/records'

interface Printer {
  name: string
  hasPaper: boolean
}

/** The print service of the computer that the demo runs on; there is one. */
export interface PrintService {
  id: number
  isInstalled: boolean
  printers: Printer[]
}

export interface PrintJob {
  id: number
  time: string
  printer: string
  /** As they came, from "PRINT_INITA" on. */
  calls: PrintCall[]
  isPrinted: boolean
}

export const demoPrinters = { a4: '前台激光打印机', voucher: '针式票据打印机' }

/** The wedding store prints by the service and has named its printers. */
export function seedPrintService({ collection }: Studio) {
  const printers = Object.values(demoPrinters).map((name) => ({ name, hasPaper: true }))
  collection('printService').insert({ id: 1, isInstalled: true, printers })
  collection('storeSettings').patch(2, { printerA4: demoPrinters.a4, printerTriplicate: demoPrinters.voucher })
}

declare module '../kernel/records' {
  interface RecordKinds {
    printService: PrintService
    printJobs: PrintJob
  }
}
