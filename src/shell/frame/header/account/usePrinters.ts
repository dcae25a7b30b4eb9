import { ref } from 'vue'
import { getLodop } from '@/common/printing/printService'
import { localStore } from '@/core/storage'

const keys = ['SLSize', 'localTriplicate', 'localPrinterA4'] as const

/** This workstation's own printers. */
export function usePrinters() {
  /** Some are set. */
  const localPrintShow = ref(false)
  const printDialog = ref(false)
  const downPrintDialog = ref(false)

  function lookForPrinters() {
    localPrintShow.value = keys.some((key) => localStore.get(key))
  }

  async function choosePrinters() {
    if ((await getLodop()) === 'noLodop') downPrintDialog.value = true
    else printDialog.value = true
  }

  return { localPrintShow, printDialog, downPrintDialog, lookForPrinters, choosePrinters }
}
