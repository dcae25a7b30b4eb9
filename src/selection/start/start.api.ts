import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'

/** Succeeds only while the image server is still making the previews of these photos. */
export const loadCompression = ({ orderId, growNum }: RoundKey, source: number) =>
  erpApi.post<unknown>('/sorvane/picture/showCompressTime', { orderId, status: source, growNum }, { quiet: true })
