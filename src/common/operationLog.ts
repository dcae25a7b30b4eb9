import { erpApi } from '@/common/apis'
import type { RoundKey } from './order-lists'

/** The module of the operation log for all work on an order's photos and products. */
export const productionModule = 8

type LoggedOrder = RoundKey & { customerId: number } & Record<'orderNum' | 'customerName' | 'mobile', string>

export const logProduction = (
  order: LoggedOrder,
  entry: { actionId?: number; content: string },
  options?: { quiet?: boolean },
) => erpApi.post('/sorvane/operLog/insertLog', { ...order, moduleId: productionModule, ...entry }, options)
