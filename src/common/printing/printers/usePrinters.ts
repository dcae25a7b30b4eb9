import { ref } from 'vue'
import { useAnswer } from '@/core/blocks'
import { printerNames } from '../engine/printService'
import { formSize, hasOwnPrinters } from '../papers'

/** This workstation's own printers, and what stands between it and its first print. */
export function usePrinters() {
  const askForPrinters = useAnswer(() => import('./ChoosePrinters.vue'))
  const offerPrintService = useAnswer(() => import('./DownloadPrintService.vue'))
  /** Something is set, as of the last look. */
  const hasPrinters = ref(false)

  return {
    hasPrinters,
    lookForPrinters: () => void (hasPrinters.value = hasOwnPrinters() || formSize.get() !== undefined),
    /** True when the printers were saved. */
    askForPrinters,
    offerPrintService,
    choosePrinters: async () => void (await ((await printerNames()) ? askForPrinters() : offerPrintService())),
  }
}
