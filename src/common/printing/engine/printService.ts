import { runOutside, type OutsideTools } from '@/core/outside/runOutside'
import { settings } from '@/core/settings'

/** With a unit ("6mm", "150px"), or up to an edge ("RightMargin:5mm"). */
export type Length = string | 0
export type Box = [top: Length, left: Length, width: Length, height: Length]

/** One call of the print service, by the name that the service publishes. A job is a list of them. */
export type PrintCall =
  | ['PRINT_INITA', ...Box, jobName: string]
  | ['SET_PRINT_PAGESIZE', orientation: 1, width: Length, height: Length, pageName: string]
  | ['SET_PRINT_MODE', 'POS_BASEON_PAPER' | 'FULL_WIDTH_FOR_OVERFLOW' | 'FULL_HEIGHT_FOR_OVERFLOW', true]
  | ['ADD_PRINT_HTM' | 'ADD_PRINT_TEXT' | 'ADD_PRINT_IMAGE', ...Box, content: string]
  | ['ADD_PRINT_LINE', top: Length, left: Length, toTop: Length, toLeft: Length, style: 0, width: 1]
  | ['SET_PRINT_STYLEA', item: 0, name: string, value: string | number | boolean]
  | ['NEWPAGE']
  | ['SET_PRINTER_INDEX', printer: string]
  | ['SET_PRINT_COPIES', copies: number]

type Service = Record<PrintCall[0] | 'PRINT', (...args: unknown[]) => unknown> & {
  GET_PRINTER_COUNT(): number
  GET_PRINTER_NAME(index: number): string
  /** Only a service that has this gives verdicts. */
  CVERSION?: string
  On_Return?: (task: unknown, isPrinted: unknown) => void
}
type Access = () => Service | 'noLodop' | undefined

/** Works the print service in its frame. Can use nothing from outside itself. */
function printProgram({ loadScript }: OutsideTools) {
  let service: Service
  return {
    async connect(script: string) {
      await loadScript(script)
      const { getLodop, getCLodop = getLodop } = window as { getLodop?: Access; getCLodop?: Access }
      // the script is there a moment before it has reached its service
      for (let tries = 0; typeof getCLodop?.() !== 'object' && tries < 20; tries++) {
        await new Promise((resolve) => setTimeout(resolve, 100))
      }
      service = getCLodop?.() as Service
      return Array.from({ length: service.GET_PRINTER_COUNT() }, (_, index) => service.GET_PRINTER_NAME(index))
    },
    send(job: PrintCall[]) {
      for (const [name, ...args] of job) service[name](...args)
      service.PRINT()
      if (!service.CVERSION) return true
      return new Promise((resolve) => (service.On_Return = (_, isPrinted) => resolve(Boolean(isPrinted))))
    },
  }
}

/** A service that gives no verdicts may still be sending when it has taken the job. */
const sendingTime = 30_000

/**
 * The local print service, for one job; undefined while it doesn't answer. Each connection loads the service's script
 * anew: it knows today's printers, and no job can get another one's verdict.
 */
export async function connectPrintService() {
  if (!settings.printServiceScript) return undefined
  const { ask, close } = runOutside(printProgram, { title: '打印控件', patience: 30_000 })
  const names = await ask('connect', new URL(settings.printServiceScript, location.href).href)
  if (!Array.isArray(names)) return void close()
  let hasSent = false
  return {
    printers: names.filter((name) => typeof name === 'string'),
    /** Whether the job is in the printer's queue; undefined when the service didn't say. */
    async send(job: PrintCall[]) {
      hasSent = true
      const verdict = await ask('send', job)
      return typeof verdict === 'boolean' ? verdict : undefined
    },
    close: () => (hasSent ? void setTimeout(close, sendingTime) : close()),
  }
}

/** Names of this computer's printers; undefined while the print service doesn't answer. */
export async function printerNames() {
  const service = await connectPrintService()
  service?.close()
  return service?.printers
}
