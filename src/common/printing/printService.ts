import { settings } from '@/core/settings'

/** What the local print service lends the page, as far as printers are concerned. */
export interface PrintControl {
  GET_PRINTER_COUNT(): number
  GET_PRINTER_NAME(index: number): string
}

declare global {
  interface Window {
    /** Defined by the print service's own script. */
    getCLodop?: () => PrintControl | undefined
    getLodop?: () => PrintControl | undefined
  }
}

const control = () => (window.getCLodop ?? window.getLodop)?.()

const loadServiceScript = () =>
  new Promise<void>((settled) => {
    const script = document.createElement('script')
    script.src = settings.printServiceScript
    script.addEventListener('load', () => settled())
    script.addEventListener('error', () => {
      script.remove() // not installed or not started; the next call asks again
      settled()
    })
    document.head.append(script)
  })

/** The local print service, or "noLodop" while it doesn't answer. */
export async function getLodop(): Promise<PrintControl | 'noLodop'> {
  if (!control() && settings.printServiceScript) await loadServiceScript()
  return control() ?? 'noLodop'
}

/** Names of this computer's printers; undefined while the print service doesn't answer. */
export async function printerNames(): Promise<string[] | undefined> {
  const service = await getLodop()
  if (service === 'noLodop') return undefined
  return Array.from({ length: service.GET_PRINTER_COUNT() }, (_, index) => service.GET_PRINTER_NAME(index))
}
