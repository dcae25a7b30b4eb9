import { ref } from 'vue'
import { printerNames } from '@/common/printing/printService'
import { localStore } from '@/core/storage'

const keys = ['SLSize', 'localTriplicate', 'localPrinterA4'] as const

/** This workstation's own printers. */
export function usePrinters() {
  /** Some are set. */
  const hasPrinters = ref(false)
  const isChoosingPrinters = ref(false)
  const lacksPrintService = ref(false)

  function lookForPrinters() {
    hasPrinters.value = keys.some((key) => localStore.get(key))
  }

  async function choosePrinters() {
    if (!(await printerNames())) lacksPrintService.value = true
    else isChoosingPrinters.value = true
  }

  return { hasPrinters, isChoosingPrinters, lacksPrintService, lookForPrinters, choosePrinters }
}
