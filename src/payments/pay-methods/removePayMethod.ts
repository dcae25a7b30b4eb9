import { runAction } from '@/core/blocks'
import { deletePayMethod } from './payMethods.api'

/** Takes a method of the store's own off the lists, wherever they are shown. */
export const removePayMethod = (id: string, after: () => unknown) =>
  runAction({ ask: '此操作将删除该支付方式, 是否继续?', send: () => deletePayMethod(id), okText: true, after })
