export { default as choosePrintDiolog } from './ChoosePrintDialog.vue'
export { default as downLoadLodop } from './DownloadPrintService.vue'
