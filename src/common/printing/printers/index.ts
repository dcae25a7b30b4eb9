export { printerNames } from '../engine/printService'
export { usePrinters } from './usePrinters'
