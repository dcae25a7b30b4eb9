import type { SettingInfo } from '@/common/stores/storeSettings'
import { formSize, hasOwnPrinters, papers, usualFormSize, type Paper } from '../papers'
import { printJob } from './printJob'
import { connectPrintService } from './printService'

/** "unanswered": the service took the job and gave no verdict, so it may have been printed. */
type Outcome = 'queued' | 'failed' | 'unanswered' | 'noService' | 'noPrinter'

/** Sends a sheet's copy to the workstation's printer for that paper; only where it has none at all, to the store's. */
export async function servicePrint(copy: HTMLElement, paper: Paper, store: Partial<SettingInfo>): Promise<Outcome> {
  const service = await connectPrintService()
  if (!service) return 'noService'
  try {
    const printer = hasOwnPrinters() ? papers[paper].ownPrinter.get() : store[papers[paper].storePrinter]
    if (!printer || !service.printers.includes(printer)) return 'noPrinter'
    if (!formSize.get()) formSize.set(usualFormSize) // from now on the printer dialog offers it

    const isQueued = await service.send(printJob(copy, paper, printer))
    if (isQueued === undefined) return 'unanswered'
    return isQueued ? 'queued' : 'failed'
  } finally {
    service.close()
  }
}
