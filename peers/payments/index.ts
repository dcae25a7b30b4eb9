import type { Area } from '../kernel/area'
import { seedPayments } from './seed'

export const payments: Area = {
  name: 'payments',
  seeds: { flows: seedPayments },
}
