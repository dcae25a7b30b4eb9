import { readonly, ref, type ComponentPublicInstance } from 'vue'
import { loadStoreSettings } from '@/common/stores/storeSettings'
import { toast } from '@/core/feedback'
import { saveDownload } from '@/core/host'
import { pictureOf } from '@/core/printing/picture'
import { browserPrint } from './browserPrint'
import { servicePrint } from './engine/servicePrint'
import type { Paper } from './papers'
import { usePrinters } from './printers/usePrinters'
import { sheetCopy, type SheetCopy } from './sheetCopy'

/** A `PrintSheet` as its template reference gives it, or its element. It needn't be in view. */
type Sheet = ComponentPublicInstance | HTMLElement | null

const noteTime = 2000

/** The `printerType` of stores that print without the print service. */
const browserPrinting = '0'

/**
 * The ways in which a sheet leaves the client. Each tells the user how it went, leads through the choice of printers or
 * to the print service's installer where one is missing, and gives true when the sheet is on its way.
 *
 *     const { print, isBusy } = usePrinting('a4')
 *     <el-button :loading="isBusy" @click="print(sheet)">打印</el-button>
 */
export function usePrinting(paper: Paper) {
  const { askForPrinters, offerPrintService } = usePrinters()
  const isBusy = ref(false)

  async function withCopy(sheet: Sheet, failedText: string, use: (copy: SheetCopy) => Promise<boolean>) {
    if (isBusy.value || !sheet) return false
    isBusy.value = true
    let copy: SheetCopy | undefined
    try {
      copy = await sheetCopy(sheet instanceof HTMLElement ? sheet : (sheet.$el as HTMLElement), paper)
      return await use(copy)
    } catch (error) {
      console.error(error)
      toast.error(failedText)
      return false
    } finally {
      copy?.remove()
      isBusy.value = false
    }
  }

  async function inBrowser({ element }: SheetCopy) {
    await browserPrint(element, paper)
    return true
  }

  async function asTheStorePrints(copy: SheetCopy): Promise<boolean> {
    const result = await loadStoreSettings()
    const store = (result.ok && result.data) || {}
    if (String(store.printerType) === browserPrinting) return inBrowser(copy)

    const outcome = await servicePrint(copy.element, paper, store)
    if (outcome === 'queued') toast.success('已添加到打印机队列', { duration: noteTime })
    else if (outcome === 'failed') toast.error('打印失败')
    else if (outcome === 'unanswered') toast.warning('打印控件没有回应，请先查看打印机是否已出纸')
    else if (outcome === 'noService') await offerPrintService()
    else {
      toast.warning('请重新设置本地打印机', { duration: noteTime })
      if (await askForPrinters({ needed: paper })) return asTheStorePrints(copy)
    }
    return outcome === 'queued'
  }

  return {
    isBusy: readonly(isBusy),
    /** By the print service or by the browser, as the store has chosen. */
    print: (sheet: Sheet) => withCopy(sheet, '打印失败', asTheStorePrints),
    printInBrowser: (sheet: Sheet) => withCopy(sheet, '打印失败', inBrowser),
    /** As a JPEG among the user's downloads. */
    savePicture: (sheet: Sheet, fileName: string) =>
      withCopy(sheet, '图片生成失败，请重试', async ({ page }) => {
        const { canvas, missing } = await pictureOf(page)
        saveDownload(canvas.toDataURL('image/jpeg', 0.92), fileName)
        if (missing.length) toast.warning('图片已保存，但单据上有图片未能载入')
        return true
      }),
  }
}
