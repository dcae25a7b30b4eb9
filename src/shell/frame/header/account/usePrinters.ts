import { ref } from 'vue'
import { ChoosePrinters, DownloadPrintService } from '@/common/printing'
import { useAnswer } from '@/core/blocks'
import { printerNames } from '@/common/printing/printService'
import { localStore } from '@/core/storage'

const keys = ['SLSize', 'localTriplicate', 'localPrinterA4'] as const

/** This workstation's own printers. */
export function usePrinters() {
  /** Some are set. */
  const hasPrinters = ref(false)
  const askPrinters = useAnswer(ChoosePrinters)
  const offerPrintService = useAnswer(DownloadPrintService)

  function lookForPrinters() {
    hasPrinters.value = keys.some((key) => localStore.get(key))
  }

  async function choosePrinters() {
    await ((await printerNames()) ? askPrinters() : offerPrintService())
  }

  return { hasPrinters, lookForPrinters, choosePrinters }
}
