export * from './staff-picker'
