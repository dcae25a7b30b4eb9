export { useSheetImport, type ImportSummary } from './sheetImport'
