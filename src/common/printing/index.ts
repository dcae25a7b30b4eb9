export { default as ChoosePrinters } from './ChoosePrinters.vue'
export { default as DownloadPrintService } from './DownloadPrintService.vue'
