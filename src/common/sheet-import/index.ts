export { tellOfImport, useSheetImport, type ImportSummary } from './sheetImport'
