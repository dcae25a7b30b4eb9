/* global facts */
/** Stands in for the print service's script: notes each call of a job, and hands the list over at `PRINT`. */
let calls = []
const service = {
  CVERSION: 'demo',
  GET_PRINTER_COUNT: () => facts.printers.length,
  GET_PRINTER_NAME: (index) => facts.printers[index],
  PRINT_INITA: (...args) => void (calls = [['PRINT_INITA', ...args]]),
  PRINT() {
    void fetch(facts.jobs, { method: 'POST', body: JSON.stringify({ calls }) })
      .then((reply) => reply.json())
      .catch(() => ({ isPrinted: false }))
      .then(({ id, isPrinted }) => setTimeout(() => service.On_Return?.(id, isPrinted), 300))
  },
}
const noted = `SET_PRINT_PAGESIZE SET_PRINT_MODE SET_PRINT_STYLEA SET_PRINTER_INDEX SET_PRINT_COPIES NEWPAGE
  ADD_PRINT_HTM ADD_PRINT_TEXT ADD_PRINT_LINE ADD_PRINT_IMAGE`
for (const name of noted.split(/\s+/)) service[name] = (...args) => void calls.push([name, ...args])

// The real script takes a moment to reach its service.
const connected = Date.now() + 50
window.getLodop = () => (Date.now() < connected ? 'noLodop' : service)
