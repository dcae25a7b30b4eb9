import { storeApi } from '@/common/apis'
import { runAction } from '@/core/blocks'

/** The texts that a store keeps for the foot of its forms. */
export const noticeTypes = { agreement: 1, production: 2 } as const

/** For the signed-in store, and for every later form of that kind. */
export const saveNotice = (kind: keyof typeof noticeTypes, printInstructions: string) =>
  runAction({
    send: () => storeApi.post('sorvane/store/updatePrintInstructions', { printInstructions, type: noticeTypes[kind] }),
    okText: true,
  })
